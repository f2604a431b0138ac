import {
  buildClientSet,
  createServiceClient,
  type OutgoingRecord,
  type ServiceName,
  ServiceTransport,
  VantrelEmitter,
} from '#native'
// Loaded beforehand, since tests do not wait long for a service's first call.
import '../native/service-clients.ts'
import { createApiFacade } from './facade/api-facade.ts'

/** Answers one request of a service. What it throws is the service's error. */
type Service = (command: number | string, data: Record<string, unknown>) => unknown

/** For tests: the API objects of a phone whose services answer as given, and all that they were asked. */
export function testPhone(services: Record<string, Service>) {
  const requests: { service: string; command: number | string; data: Record<string, unknown> }[] = []
  const notifications: unknown[] = []

  class TestTransport extends ServiceTransport {
    static override readonly transportName = 'test'

    protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
      if ('request' in record) this.answer(record.context, record.request)
      else notifications.push(record.notification)
      return VantrelEmitter.immediate(undefined)
    }

    private async answer(context: string, { command, data }: { command: number | string; data: object }) {
      const request = structuredClone({ ...data })
      requests.push({ service: this.serviceName, command, data: request })
      try {
        const answer = await services[this.serviceName]?.(command, request)
        this.onResponse({ context, role: 'done', name: 'done', data: answer })
      } catch (error) {
        this.onResponse({ context, role: 'done', name: 'error', data: error })
      }
    }
  }

  const transports = Object.keys(services).map(name => [name, new TestTransport()] as const)
  const clients = buildClientSet(Object.fromEntries(transports))
  for (const [name, transport] of transports) {
    if (name in clients) continue
    // Those that reach a phone over its cable.
    const client = createServiceClient(name as ServiceName, transport)
    client?.initialize()
    Object.assign(clients, { [name]: client })
  }
  return { api: createApiFacade(clients), clients, requests, notifications }
}
