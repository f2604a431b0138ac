import type { Device } from '#device'
import { sleep } from '#shared'
import { createSharedFlowsReporter, runPermissionsFlow } from '../../toolkit/index.ts'
import { connectionSteps, hasConnection } from './connection-steps.ts'
import { type ConnectivityDocument, connectivityDocument } from './connectivity-document.ts'
import type { ConnectivityFlow } from './connectivity-troubleshooting-flow.ts'
import { readConnectivityValues } from './connectivity-values.ts'

/** How often the phone is asked whether it has a connection, whatever the customer does meanwhile. */
const pollInterval = 3000

const networkPermissions = ['CHANGE_WIFI_SETTINGS', 'READ_PHONE_STATE', 'ACCESS_NETWORK_STATE']

/** Guides the customer until the phone has a connection, and reports how it got there. */
export async function restoreConnection(
  { flow, event, externalEvent, input: { logger } }: Parameters<ConnectivityFlow>[0],
  device: Device,
  document: ConnectivityDocument,
): Promise<void> {
  const permissions = flow(runPermissionsFlow, {
    device,
    logger,
    permissionsListForRequest: networkPermissions,
    flowId: connectivityDocument.name,
  })
  permissions.on('toggleDeviceInfoPanel', ({ show }) => event('toggleDeviceInfoPanel', { show }))
  await permissions

  const reporter = createSharedFlowsReporter(logger)
  reporter.logConnectivityTroubleStart()
  const steps = flow(connectionSteps, { device, document, reporter })
  await Promise.race([steps, connection(device, steps.signal)])
  steps.cancel()

  const connectivityStatus = await readConnectivityValues(device)
  reporter.logConnectivityTroubleEnd()
  externalEvent('connectivityTroubleshootingConnectedEnd', { connectivityStatus })
}

async function connection(device: Device, signal: AbortSignal): Promise<void> {
  do await sleep(pollInterval, signal)
  while (!(await hasConnection(device)))
}
