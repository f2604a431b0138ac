import type { Members, RequestTypes, ServiceRequest, ServiceTable } from '#native/services'
import type { Payload } from '#shared'
import type { Surroundings } from './phone.ts'
import type { PhoneState, SharedState } from './phone-state.ts'

/**
 * What answers the requests of one service: a function for each, which gets the request's data and gives the answer.
 * What it throws becomes an error answer.
 *
 *     export const power: Handlers<typeof serviceTables.power> = {
 *       setBatterySaveModeState: ({ enable }, { change }) => change({ powerSaving: enable }),
 *       listenToPowerSaveModeState: (_, { fire, watch }) =>
 *         watch('powerSaving', enabled => fire('powerSaveMode', { enabled })),
 *       …
 *     }
 */
export type Handlers<Table extends ServiceTable> = {
  [Name in keyof Table['requests']]: Table['requests'][Name] extends ServiceRequest<infer Types>
    ? Handler<Types>
    : never
}

type Handler<Types extends RequestTypes> = (
  data: Members<Types['takes']>,
  call: Call<Types['events'], Types['notifications']>,
) => Types['answer'] | Promise<Types['answer']>

/** A running request as its handler sees it. */
export interface Call<Events = object, Notifications = object> extends Surroundings {
  /** How the phone is when it is read. */
  readonly now: PhoneState
  change: SharedState['change']
  /** Sends the caller an event. */
  fire<Name extends keyof Events & string>(name: Name, ...data: Payload<Events[Name]>): void
  /** Listens to what the caller tells the request. */
  hear<Name extends keyof Notifications & string>(name: Name, listener: (data: Notifications[Name]) => void): void
  /** Settles once the caller stops the request or has gone, or that many milliseconds have passed. */
  stopped(withinMs?: number): Promise<void>
  /** Hears of every change of a member, or of what is picked, until the request is stopped or its time is up. */
  watch<Picked extends Watched>(
    pick: Picked,
    listener: (value: ValueOf<Picked>) => void,
    withinMs?: number,
  ): Promise<void>
}

type Watched = keyof PhoneState | ((state: PhoneState) => unknown)

type ValueOf<Picked extends Watched> = Picked extends keyof PhoneState
  ? PhoneState[Picked]
  : Picked extends (state: PhoneState) => infer Value
    ? Value
    : never
