import type { JourneyToolkit } from '../journey.ts'
import { runWithin } from '../run-within.ts'
import { createFlowLogger, type PermissionsFlowInput, runPermissionsFlow } from '../toolkit/index.ts'
import { deviceCareDocument } from './device-care-document.ts'

const log = createFlowLogger(deviceCareDocument.name)

/** Asks for permissions over the landing page, which needs none of them: whatever the answer, it stays. */
export async function askForCarePermissions(toolkit: JourneyToolkit, request: PermissionsFlowInput): Promise<void> {
  await runWithin(
    toolkit,
    runPermissionsFlow,
    { ...request, flowId: deviceCareDocument.name, forceAccept: false },
    { events: ['toggleDeviceInfoPanel'], notifications: ['back'] },
  ).catch(log.logError)
  toolkit.event('toggleDeviceInfoPanel', { show: true })
}
