import { apiRoot, type ContextLogger, type Device } from '#device'
import type { FlowProcedure } from '#engine'
import { debugLog, within } from '#shared'
import type { ShellEvents } from '../../journey.ts'
import { loadDomainConfiguration } from '../../toolkit/index.ts'
import { connectivityDocument } from './connectivity-document.ts'

export const log = debugLog('qor:flows:shared:connectivityTroubleshooting')

export interface ConnectivityInput {
  /** The configuration domain version. */
  version: string
  device?: Device
  logger: ContextLogger
  /** Whether the phone is connected, if that is being found out already. */
  isOnline?: Promise<boolean>
}

export type ConnectivityFlow = FlowProcedure<ConnectivityInput, void, Pick<ShellEvents, 'toggleDeviceInfoPanel'>>

/** How long the framework may take to get ready before the connection is tried without it, in milliseconds. */
const patience = 10_000

/** Ends at once on a phone that has an internet connection. Any other it helps to get one first. */
export const connectivityTroubleshootingFlow: ConnectivityFlow = async toolkit => {
  const { input } = toolkit
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  await within(patience, device.api.qorFramework.ensureFrameworkReady().promise())
  if (await (input.isOnline ?? isConnected(device))) return log('connected')

  const document = await loadDomainConfiguration(connectivityDocument, {}, input.version)
  if (!document.shouldRunFlow) return
  const { restoreConnection } = await import('./restore-connection.ts')
  await restoreConnection(toolkit, device, document)
}

export function isConnected(device: Device): Promise<boolean> {
  return device.api.qorFramework.vantrel.api.net.isConnected().promise()
}
