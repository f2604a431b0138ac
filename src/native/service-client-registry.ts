import { ConfigurationClient } from './clients/configuration-client.ts'
import { DataStoreClient } from './clients/data-store-client.ts'
import { DeviceClient } from './clients/device-client.ts'
import { HostClient } from './clients/host-client.ts'
import { LoggingClient } from './clients/logging-client.ts'
import { LrmClient } from './clients/lrm-client.ts'
import { NetManagerClient } from './clients/net-manager-client.ts'
import type { VantrelEmitter } from './emitter.ts'
import { lateClient } from './late-client.ts'
import { clientOf, type ServiceClient, type ServiceClientClass } from './service-client.ts'
import type { serviceClientRegistry } from './service-clients.ts'
import type { ServiceTransport } from './service-transport.ts'
import { auth } from './services/auth.ts'
import { connectivity } from './services/connectivity.ts'
import { notification } from './services/notification.ts'
import { packageManager } from './services/package-manager.ts'
import type { ServiceName } from './services/tables.ts'
import { thirdPartyConfiguration } from './services/third-party-configuration.ts'

/** What the home screen asks at every start, and clients that do more than call. The others load with the first call. */
const clientsAtStart: { [Name in NotOnlyCalls]: ServiceClientClass } & { [Name in ServiceName]?: ServiceClientClass } =
  {
    auth: clientOf(auth),
    configuration: ConfigurationClient,
    connectivity: clientOf(connectivity),
    dataStore: DataStoreClient,
    device: DeviceClient,
    host: HostClient,
    logging: LoggingClient,
    lrm: LrmClient,
    netManager: NetManagerClient,
    notification: clientOf(notification),
    packageManager: clientOf(packageManager),
    thirdPartyConfiguration: clientOf(thirdPartyConfiguration),
  }

/** Every native service, by its name on the wire. */
export const serviceNames = [
  'acm',
  'acroname',
  'adb',
  'apple',
  'audio',
  'auth',
  'camera',
  'configuration',
  'connectivity',
  'dataStore',
  'debugLogger',
  'device',
  'deviceFramework',
  'diagnostics',
  'discovery',
  'display',
  'errorReporting',
  'guidance',
  'hid',
  'host',
  'ingenico',
  'keystore',
  'location',
  'logging',
  'lrm',
  'migration',
  'mtp',
  'netManager',
  'notification',
  'packageManager',
  'pairing',
  'pdm',
  'permission',
  'power',
  'print',
  'qualcomm',
  'remoteDesktop',
  'resourceResolver',
  'selvik',
  'sensor',
  'storage',
  'systemControl',
  'thirdPartyConfiguration',
  'transfer',
  'update',
  'usbAccessory',
  'vendorTool',
  'vhi',
  'vm',
] as const satisfies ServiceName[]

/** Clients by service name, all of them reaching the same phone. A set holds the services that its phone offers. */
export type ClientSet = { [Name in ServiceName]: InstanceType<(typeof serviceClientRegistry)[Name]> }

type NotOnlyCalls = {
  [Name in ServiceName]: Exclude<keyof ClientSet[Name], keyof ServiceClient> extends infer Own
    ? Own extends keyof ClientSet[Name]
      ? ClientSet[Name][Own] extends (...data: never[]) => Pick<VantrelEmitter, 'promise'> | void
        ? never
        : Name
      : never
    : never
}[ServiceName]

/** A new client of that service; without a transport its calls wait. Nothing where the service has no client. */
export function createServiceClient<Name extends ServiceName>(name: Name, transport?: ServiceTransport): ClientSet[Name]
export function createServiceClient(name: string, transport?: ServiceTransport): ClientSet[ServiceName] | undefined
export function createServiceClient(name: string, transport?: ServiceTransport) {
  const service = serviceNames.find(each => each === name)
  if (!service) return undefined
  const Client = clientsAtStart[service]
  if (Client) return new Client(transport)
  const load = async () => (await import('./service-clients.ts')).serviceClientRegistry[service]
  return lateClient(service, load, transport)
}
