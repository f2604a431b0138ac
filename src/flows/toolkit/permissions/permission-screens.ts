import type { IconDescriptor, Sent } from '#contracts'
import type { PermissionRequestView } from '#contracts/home'
import { ActionState, createTemplateScope } from '#shared'
import { Slot } from '../prompts/slots.ts'
import type { Asking } from './asking.ts'
import type { MissingPermission } from './missing-permissions.ts'

/** Caption keys of the screen that explains permissions. */
export enum PermissionRequestTextKey {
  PermissionsRequestAdditionalTest = 'permission_request_additional_text',
  PermissionRequestCancelButton = 'permission_request_cancel_button_caption',
  PermissionRequestTitle = 'permission_request_title',
  PermissionRequestDescriptionRuntime = 'permission_request_description_runtime',
  PermissionRequestButton = 'permission_request_button_caption',
}

/** One line of what the app asks for. */
type PermissionEntry = Sent<PermissionRequestView['input']>['permissions'][number]

/** A line for each group that the phone asks for, or for each permission where groups may repeat. */
export function groupEntries(asking: Asking, missing: MissingPermission[]): PermissionEntry[] {
  const { icons, options } = asking.document
  const groups = missing.map(({ group = '' }) => group)
  return (options.ignoreDuplicateGroups ? [...new Set(groups)] : groups).map(group => ({
    icon: icons[group],
    title: asking.toolkit.tx(
      `android_runtime_group_title_${group.replace('android.permission-group.', '').toLowerCase()}`,
    ),
    description: describe(asking, group),
  }))
}

export function iosEntries(asking: Asking, names: string[]): PermissionEntry[] {
  return names.map(name => ({
    icon: asking.document.icons[name],
    title: asking.toolkit.tx(`ios_permission_title_${name.toLowerCase()}`),
    description: describe(asking, name),
  }))
}

/** What the journey needs it for, else what it is for in general. */
function describe({ document, flowId, toolkit }: Asking, key: string, values?: object) {
  const { description = '', contextualDescription } = document.permissionDescriptions[key] ?? {}
  return toolkit.tx(contextualDescription?.[flowId] ?? description, values)
}

/**
 * Explains what the phone is about to ask, and answers whether the customer agrees to be asked. The explanation stays in
 * sight behind the phone's own question, until the next screen or the end of the flow takes it away.
 */
export async function explainPermissions(asking: Asking, permissions: PermissionEntry[]): Promise<boolean> {
  const { appBar, document, toolkit } = asking
  const { view, views, tx } = toolkit
  const button = (id: string, caption: string) => ({
    id,
    state: ActionState.Enabled,
    strings: { caption: tx(caption) },
  })
  const page = view(0, views.PermissionRequest, {
    strings: {
      title: tx(PermissionRequestTextKey.PermissionRequestTitle),
      description: tx(PermissionRequestTextKey.PermissionRequestDescriptionRuntime),
      button_caption: tx(PermissionRequestTextKey.PermissionRequestButton),
      additional_text: tx(PermissionRequestTextKey.PermissionsRequestAdditionalTest),
      ...(appBar && { app_bar_title: tx(appBar.title ?? '') }),
    },
    button: button('continue', PermissionRequestTextKey.PermissionRequestButton),
    ...(document.options.showCancelButton && {
      cancelButton: button('cancel', PermissionRequestTextKey.PermissionRequestCancelButton),
    }),
    permissions,
    ...(appBar?.show !== undefined && { showAppBar: appBar.show }),
  })
  const answer = await asking.answerOf(page)
  return !asking.isStopped() && answer?.result !== 'cancel'
}

/** Explains a permission that is granted on a page of the phone's settings. */
export function offerSpecialPermission(asking: Asking, { id, type }: MissingPermission): Promise<boolean> {
  const kind = type.toLowerCase()
  return offerToContinue(asking, {
    title: asking.toolkit.tx(`android_special_permission_title_${kind}`),
    description: describe(asking, id),
    icon: asking.document.icons[id],
    cancel: `android_special_permission_button_caption_cancel_${kind}`,
    go: `android_special_permission_button_caption_continue_${kind}`,
  })
}

/**
 * Tells the customer, who refused for good, that only the phone's settings can change that now. Once that is settled the offer is
 * over.
 */
export function offerSettings(
  asking: Asking,
  permissions: PermissionEntry[],
  platform: 'ios' | 'android',
  settled?: Promise<undefined>,
): Promise<boolean> {
  const { document, toolkit } = asking
  const values = createTemplateScope({ permissions })
  const key = platform === 'ios' ? 'ios_denied_permissions_prompt' : 'android_runtime_settings_menu_prompt'
  const offer = {
    title: toolkit.tx(`${key}_title`, values),
    description:
      platform === 'ios' ? toolkit.tx(`${key}_description`, values) : describe(asking, 'runtimeSettingsPrompt', values),
    icon: document.icons[platform === 'ios' ? 'deniedPermissions' : 'runtimeSettingsPrompt'],
    cancel: `${key}_cancel`,
    go: `${key}_continue`,
  }
  return offerToContinue(asking, offer, settled)
}

interface Offer {
  title: Sent<string>
  description: Sent<string>
  icon: IconDescriptor | undefined
  /** Caption keys of the two ways on. */
  cancel: string
  go: string
}

async function offerToContinue(
  asking: Asking,
  { cancel, go, ...offer }: Offer,
  settled?: Promise<undefined>,
): Promise<boolean> {
  const { view, views, tx } = asking.toolkit
  const options = [
    { id: 'cancel', caption: tx(cancel), level: 'alternative' },
    { id: 'continue', caption: tx(go), level: 'primary' },
  ]
  const prompt = view(Slot.Question, views.Prompt, { ...offer, options })
  const answered = asking.answerOf(prompt)
  const answer = await (settled ? Promise.race([answered, settled]) : answered)
  prompt.remove()
  return answer?.optionSelected === 'continue'
}
