import { CancellationError } from '#engine'
import type { JourneyToolkit } from '../../journey.ts'
import { runWithin } from '../../run-within.ts'
import { type PermissionsFlowInput, runPermissionsFlow } from '../../toolkit/index.ts'
import { deviceCareDocument } from './device-care-document.ts'

/** Asks for permissions before the landing page, which needs none of them: it opens whatever the answer. */
export async function askForCarePermissions(toolkit: JourneyToolkit, request: PermissionsFlowInput): Promise<void> {
  await runWithin(
    toolkit,
    runPermissionsFlow,
    { flowId: deviceCareDocument.name, ...request, forceAccept: false },
    { events: [], notifications: ['back'] },
  ).catch(error => {
    if (!(error instanceof CancellationError)) console.error(error)
  })
}
