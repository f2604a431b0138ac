import type { ServiceTransport } from './service-transport.ts'
import type { TransportConnectionInfo } from './service-transport-factory.ts'

/** How each service is reached: transports to try in order, or a transport to use as it is. */
export type ServiceConfiguration = { [name in string]?: TransportConnectionInfo[] | ServiceTransport }

/** Service configurations by set name, which is also a host's name. The set "default" is the phone itself. */
export type NativeConfiguration = Record<string, ServiceConfiguration>

/** What is known of each host, by its name in lower case. */
export const hostConfigurations = new Map<string, ServiceConfiguration>()

/** Makes hosts known to `getNativeSet` and `fromURL`. */
export function registerNativeSets(hosts: NativeConfiguration = {}): void {
  for (const [host, services] of Object.entries(hosts)) hostConfigurations.set(host.toLowerCase(), services)
}
