import { onDemand } from '#shared'
import type { VantrelEmitter } from './emitter.ts'
import { lateEmitter } from './late-emitter.ts'
import { ServiceClient, type ServiceClientClass } from './service-client.ts'
import type { ServiceTransport } from './service-transport.ts'

type Calls = { [method: string]: (...data: unknown[]) => VantrelEmitter }

/**
 * The client of a service whose requests load with the first call. Its class then takes over the same object, so that
 * clients which load late add methods to `ServiceClient`, and no fields.
 */
export function lateClient(
  service: string,
  loadClass: () => Promise<ServiceClientClass>,
  transport?: ServiceTransport,
): ServiceClient {
  class LateClient extends ServiceClient {
    static override readonly serviceName = service

    /** Only the service's own class knows its requests by name. */
    override request(command: number | string, data?: Record<string, unknown>): VantrelEmitter {
      return typeof command === 'number' ? super.request(command, data) : call('request', [command, data])
    }
  }
  const client = new LateClient(transport)
  const loaded = async () => Object.setPrototypeOf(client, (await loadClass()).prototype)
  const call = (method: string, data: unknown[]) =>
    lateEmitter(loaded(), () => (client as unknown as Calls)[method]?.(...data))
  const methods = onDemand(LateClient.prototype, method => {
    return (...data: unknown[]) => call(method, data)
  })
  return Object.setPrototypeOf(client, methods)
}
