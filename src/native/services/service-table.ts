/**
 * A native service is a table of its requests. The client's methods, their types and the handlers that the simulated
 * phone must have follow from it: a wrong argument or a missing handler is an error where it is written.
 *
 *     export const power = serviceTable('power', PowerRequest, {
 *       setBatterySaveModeState: request(PowerRequest.SetBatterySaveModeState, flag('enable')).convertsErrors(),
 *       listenToPowerSaveModeState: request(PowerRequest.ListenToPowerSaveModeState).watches(
 *         named<{ enabled: boolean }>()('powerSaveMode'),
 *       ),
 *     })
 */
export interface ServiceTable<Requests extends Record<string, AnyRequest> = Record<string, AnyRequest>> {
  serviceName: string
  /** The service's request names and codes, both ways. */
  codes: Record<string, number | string>
  requests: Requests
}

export function serviceTable<Requests extends Record<string, AnyRequest>>(
  serviceName: string,
  codes: Record<string, number | string>,
  requests: Requests,
): ServiceTable<Requests> {
  return { serviceName, codes, requests }
}

/** A member of a record on the wire: its name, and the type that it carries. */
export interface Named<Name extends string = string, Value = unknown, Optional extends boolean = boolean> {
  name: Name
  /** Sent when the caller leaves the argument out. */
  fallback?: Value
  /** An event that listeners who come late still hear. */
  sticky?: boolean
  /** Never set: carries whether callers may leave the argument out. */
  optional?: Optional
  /** Never set: carries the type. */
  value?: Value
}

/** Names things of one type: `const output = named<AudioOutput>()`, then `output('audioSource')`. */
export function named<Value>() {
  return <const Name extends string>(name: Name): Named<Name, Value, false> => ({ name })
}

export const text = named<string>()
export const number = named<number>()
export const flag = named<boolean>()
export const record = named<Record<string, unknown>>()
export const texts = named<string[]>()
export const anything = named<unknown>()
/** For events that only happen. */
export const nothing = named<void>()

/** An argument that callers may leave out; the fallback, if there is one, is then sent in its place. */
export function optional<Name extends string, Value>(
  { name }: Named<Name, Value, false>,
  fallback?: NoInfer<Value>,
): Named<Name, Value, true> {
  return fallback === undefined ? { name } : { name, fallback }
}

/** An event that tells a lasting state: listeners who come late still hear it. */
export function sticky<Name extends string, Value>(event: Named<Name, Value, false>): Named<Name, Value, false> {
  return { ...event, sticky: true }
}

/** The types of a request: they exist for the compiler alone. */
export interface RequestTypes {
  takes: readonly Named[]
  /** What the service answers, and what of it the client's caller gets. */
  answer: unknown
  result: unknown
  events: object
  notifications: object
}

export type AnyRequest = ServiceRequest<RequestTypes>

interface RequestOptions {
  resultMember?: string
  resultFallback?: unknown
  convertsErrors?: boolean
  survivesReconnection?: boolean
}

/** One request of a service: what travels, and what comes back. */
export class ServiceRequest<Types extends RequestTypes> {
  /** Never set: carries the types from the table to the client and to the simulated phone. */
  declare readonly types?: Types

  constructor(
    readonly code: number,
    readonly takes: readonly Named[],
    readonly events: readonly Named[] = [],
    readonly notifications: readonly Named[] = [],
    readonly options: RequestOptions = {},
  ) {}

  answers<Answer>(): ServiceRequest<Omit<Types, 'answer' | 'result'> & { answer: Answer; result: Answer }> {
    return this.with({})
  }

  /** The caller gets this member of the answer alone, or the fallback where the answer lacks it. */
  gives<Member extends keyof Types['answer'] & string>(
    resultMember: Member,
    resultFallback?: NonNullable<Types['answer'][Member]>,
  ): ServiceRequest<Omit<Types, 'result'> & { result: Types['answer'][Member] }> {
    return this.with({ options: { ...this.options, resultMember, resultFallback } })
  }

  /** Events that the service sends while the request runs. */
  streams<Events extends readonly Named[]>(
    ...events: Events
  ): ServiceRequest<Omit<Types, 'events'> & { events: Members<Events> }> {
    return this.with({ events })
  }

  /** What the caller can tell the running request. */
  notifies<Notifications extends readonly Named[]>(
    ...notifications: Notifications
  ): ServiceRequest<Omit<Types, 'notifications'> & { notifications: Members<Notifications> }> {
    return this.with({ notifications })
  }

  /** The caller can end it. */
  stops() {
    return this.notifies(nothing('stop'))
  }

  /** Events until the caller ends it. Trouble arrives as an error. */
  watches<Events extends readonly Named[]>(...events: Events) {
    return this.streams(...events)
      .stops()
      .convertsErrors()
  }

  /** Error answers arrive as errors with the service's message. */
  convertsErrors(): ServiceRequest<Types> {
    return this.with({ options: { ...this.options, convertsErrors: true } })
  }

  /** Sent again, with the same emitter, whenever the connection to the service comes back. */
  survivesReconnection(): ServiceRequest<Types> {
    return this.with({ options: { ...this.options, survivesReconnection: true } })
  }

  private with<Changed extends RequestTypes>(
    changes: Partial<Pick<AnyRequest, 'events' | 'notifications' | 'options'>>,
  ): ServiceRequest<Changed> {
    const { events, notifications, options } = { ...this, ...changes }
    return new ServiceRequest(this.code, this.takes, events, notifications, options)
  }
}

export function request<const Takes extends readonly Named[]>(code: number, ...takes: Takes) {
  return new ServiceRequest<{
    takes: Takes
    answer: void
    result: void
    events: object
    notifications: object
  }>(code, takes)
}

/** The named things as one record. */
export type Members<List extends readonly Named[]> = {
  [Item in List[number] as Item['name']]: Item extends Named<string, infer Value> ? Value : never
}

/** The named things as an argument list, in order. */
export type InOrder<List extends readonly Named[]> = List extends readonly [
  infer First,
  ...infer Rest extends readonly Named[],
]
  ? First extends Named<string, infer Value, infer Optional>
    ? Optional extends true
      ? [argument?: Value, ...rest: InOrder<Rest>]
      : [argument: Value, ...rest: InOrder<Rest>]
    : never
  : []
