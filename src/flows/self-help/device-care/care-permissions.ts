import { CancellationError } from '#engine'
import type { JourneyToolkit } from '../../journey.ts'
import { runWithin } from '../../run-within.ts'
import { type PermissionsFlowInput, runPermissionsFlow } from '../../toolkit/index.ts'
import { deviceCareDocument } from './device-care-document.ts'

/** Asks for permissions over the landing page, which needs none of them: whatever the answer, it stays. */
export async function askForCarePermissions(toolkit: JourneyToolkit, request: PermissionsFlowInput): Promise<void> {
  await runWithin(
    toolkit,
    runPermissionsFlow,
    { ...request, flowId: deviceCareDocument.name, forceAccept: false },
    { events: ['toggleDeviceInfoPanel'], notifications: ['back'] },
  ).catch(error => {
    if (!(error instanceof CancellationError)) console.error(error)
  })
  toolkit.event('toggleDeviceInfoPanel', { show: true })
}
