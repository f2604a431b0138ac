import { type AnyRequest, type ServiceName, type ServiceResponseRecord, serviceTables } from '#native/services'
import { isRecord } from '#shared'
import { type RunningCall, startCall } from './call.ts'
import { refusesRequest } from './iphone-refusals.ts'
import type { PermissionDecision, SharedState } from './phone-state.ts'
import type { ServiceError } from './service-error.ts'
import { phoneServices } from './services/index.ts'

/** What the page around the phone gives it and does for it. */
export interface Surroundings {
  /** Read and change it freely: the phone tells the app at once. */
  state: SharedState
  /** Lets the customer decide; the text says what the app wants to do, such as "take pictures and record video". */
  askPermission(permission: { name: string; text: string }): Promise<PermissionDecision>
  /** Opens a web page or, for addresses like "tel:", what the phone has for them. */
  openAddress(address: string): void
  /** Shows one of the phone's own screens, such as "suggestionAirplaneModeScreen" or "gallery". */
  openScreen(name: string): void
  /** Leads the customer through the phone's settings, step by step. Answers whether they got to the end. */
  leadThrough(steps: string[]): Promise<boolean>
  /** Has the customer say how one of the phone's own tests went, until the signal takes it away. */
  testWithCustomer(name: string, signal: AbortSignal): Promise<HardwareResult>
}

/** How a test of the phone's own ended. */
export type HardwareResult = 'pass' | 'fail' | 'skip'

/** An app's line to the phone. */
export interface PhoneLine {
  receive(record: unknown): void
  /** Ends what still runs for the app. */
  close(): void
}

/**
 * A simulated phone: it takes the records that an app sends to the phone's native services and answers every request.
 *
 *     const state = shareState(readyPhones['Healthy Android']())
 *     const phone = createPhone({ state, askPermission, openAddress, openScreen, leadThrough, testWithCustomer })
 *     const line = phone.connect(answer => port.postMessage(answer))
 *     port.onmessage = ({ data }) => line.receive(data)
 *     state.change({ charger: 'cable' })
 */
export function createPhone(surroundings: Surroundings, services = phoneServices()) {
  function connect(send: (answer: ServiceResponseRecord) => void): PhoneLine {
    const running = new Map<string, RunningCall>()

    async function serve(context: string, service: string, { command, data }: Record<string, unknown>): Promise<void> {
      const call = startCall(surroundings, (name, event) => send({ context, role: 'event', name, data: event }))
      running.set(context, call)
      try {
        const answer = await handlerOf(service, command)((data ?? {}) as never, call as never)
        send({ context, role: 'done', name: 'done', data: answer })
      } catch (error) {
        send({ context, role: 'done', name: 'error', data: errorRecord(error) })
      }
      // Some go on listening, such as for the withdrawal of a notification.
      if (!call.listens()) running.delete(context)
    }

    return {
      receive(record) {
        if (!isRecord(record) || typeof record.context !== 'string') return
        const { context, service, request, name, notification } = record
        if (isRecord(request) && !running.has(context)) void serve(context, String(service), request)
        else if (record.role === 'notify') running.get(context)?.tell(String(name), notification)
      },
      close() {
        for (const call of running.values()) call.tell('stop')
      },
    }
  }

  function handlerOf(service: string, command: unknown): AnyHandler {
    if (!Object.hasOwn(serviceTables, service)) throw new Error(`The phone has no service "${service}"`)
    const requests: Record<string, AnyRequest> = serviceTables[service as ServiceName].requests
    const handlers: Partial<Record<string, AnyHandler>> = services[service as ServiceName]
    const name = Object.keys(requests).find(name => requests[name]?.code === command)
    if (refusesRequest(surroundings.state.current, service as ServiceName, name)) throw new Error('notSupported')
    const handler = name && handlers[name]
    if (!handler) throw new Error(`Service "${service}" has no method to handle command "${command}"`)
    return handler
  }

  return { connect }
}

export type SimulatedPhone = ReturnType<typeof createPhone>

type AnyHandler = (data: never, call: never) => unknown

function errorRecord(error: unknown): { message: string; code?: number } {
  const { message = String(error), code } = error as Partial<ServiceError>
  return { message, ...(code !== undefined && { code }) }
}
