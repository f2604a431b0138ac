import { ConfigurationClient } from './configuration-client.ts'
import { DeviceClient } from './device-client.ts'
import { clientOf } from './service-client.ts'
import type { ServiceTransport } from './service-transport.ts'
import { debugLogger } from './services/device.ts'

/** The client class of every native service, by the service's name on the wire. */
export const serviceClientRegistry = {
  configuration: ConfigurationClient,
  debugLogger: clientOf(debugLogger),
  device: DeviceClient,
}

/** The name of a native service that has a client. */
export type ServiceName = keyof typeof serviceClientRegistry

/** Clients by service name, all of them reaching the same phone. */
export type ClientSet = { [Name in ServiceName]: InstanceType<(typeof serviceClientRegistry)[Name]> }

/** A new client of that service; without a transport its calls wait. Nothing where the service has no client. */
export function createServiceClient<Name extends ServiceName>(name: Name, transport?: ServiceTransport): ClientSet[Name]
export function createServiceClient(name: string, transport?: ServiceTransport): ClientSet[ServiceName] | undefined
export function createServiceClient(name: string, transport?: ServiceTransport): ClientSet[ServiceName] | undefined {
  if (!Object.hasOwn(serviceClientRegistry, name)) return undefined
  return new serviceClientRegistry[name as ServiceName](transport)
}
