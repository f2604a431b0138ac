import type { Device } from '#device'
import type { FlowToolkit } from '#engine'
import type { DeviceRequestControlExecuteCodesAssertPermissions as RequestCode } from '#native'
import type { PromptConfig } from '../documents/document-parts.ts'
import { buildPromptInput } from '../prompts/prompts.ts'

interface PermissionRequest {
  device: Device
  permissionType: RequestCode
  requirePermissions?: string[]
  /** Texts that the phone shows, one after another, while the customer is on the page of its settings. */
  instructions?: string[]
  fallbackInstructions?: string[]
  toolkit: Pick<FlowToolkit, 'view' | 'views' | 'tx'>
  /** Covers the screen while the phone asks. */
  awaitPermissionsApprovalPrompt?: PromptConfig | undefined
}

/** Has an Android ask the customer, and answers what it told: nothing granted where it does not say. */
export async function assertPermissionsOnDevice({
  device,
  permissionType,
  requirePermissions,
  instructions,
  fallbackInstructions,
  toolkit,
  awaitPermissionsApprovalPrompt,
}: PermissionRequest): Promise<{ permissionGranted: boolean; userAllNeverAgain: boolean }> {
  const parameters = [
    { key: 'permissionType', value: String(permissionType) },
    { key: 'requiredPermissions', value: requirePermissions },
    { key: 'instructionsToastSequence', value: instructions },
    { key: 'fallbackInstructionsToastSequence', value: fallbackInstructions },
  ]
  const { control } = device.api.qorFramework.vantrel.api.device
  const request = control.execute(
    '',
    'assertPermissions',
    parameters.filter(({ value }) => value),
  )
  const { result } = await whileCovered(toolkit, awaitPermissionsApprovalPrompt, request.promise())
  return { permissionGranted: result?.granted === true, userAllNeverAgain: result?.userAllNeverAgain === true }
}

/** Covers the screen, where a prompt for that is configured, until the phone has its answer. */
export async function whileCovered<Answer>(
  { view, views, tx }: Pick<FlowToolkit, 'view' | 'views' | 'tx'>,
  prompt: PromptConfig | undefined,
  request: Promise<Answer>,
): Promise<Answer> {
  if (!prompt) return request
  const cover = view(0, views.PromptFullScreen, buildPromptInput(prompt, tx))
  try {
    return await request
  } finally {
    cover.remove()
  }
}
