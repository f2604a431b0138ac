import { whenAborted } from '#shared'
import { callSafely } from './cancellation.ts'
import type { Listen, SendEvent, StopListening } from './toolkit.ts'

type Listener = (data: unknown) => unknown
export type GlobalListener = (name: string, data: unknown) => unknown

/** One registration: a listener may have several, each for its own time. */
interface Registration {
  callback: Listener
}

/** Those who listen to one source of events, in the order in which they registered. */
export class Listeners<Events extends object> {
  private readonly byName = new Map<string, Registration[]>()
  private readonly forAll: GlobalListener[] = []

  /** Calls every listener of the name, then those that hear everything. One that throws keeps the event from no other. */
  readonly dispatchEvent = ((name: string, data?: unknown) => {
    for (const { callback } of this.byName.get(name) ?? []) callSafely(() => callback(data))
    for (const listener of [...this.forAll]) callSafely(() => listener(name, data))
  }) as SendEvent<Events>

  readonly registerEventListener = ((name: string, callback?: Listener, signal?: AbortSignal) => {
    if (callback) {
      const remove = this.add(name, callback)
      if (signal) whenAborted(signal, remove)
      return undefined
    }
    return new Promise<unknown>(resolve => {
      const remove = this.add(name, data => {
        remove()
        resolve(data)
      })
    })
  }) as Listen<Events>

  /** Removes every registration of the callback under the name, or, without one, all that the name has. */
  readonly removeEventListener = ((name: string, callback?: Listener) =>
    this.remove(name, registration => !callback || registration.callback === callback)) as StopListening<Events>

  readonly addGlobalEventListener = (callback: GlobalListener): void => {
    this.forAll.push(callback)
  }

  /** Removes the callback's first registration, or, without one, all listeners that hear everything. */
  readonly removeGlobalEventListener = (callback?: GlobalListener): void => {
    const first = callback ? this.forAll.indexOf(callback) : 0
    if (first >= 0) this.forAll.splice(first, callback ? 1 : this.forAll.length)
  }

  readonly hasListener = (name: keyof Events & string): boolean => Boolean(this.byName.get(name)?.length)

  private add(name: string, callback: Listener): () => void {
    const added = { callback }
    this.byName.set(name, [...(this.byName.get(name) ?? []), added])
    return () => this.remove(name, registration => registration === added)
  }

  private remove(name: string, isMeant: (registration: Registration) => boolean): void {
    const registrations = this.byName.get(name) ?? []
    this.byName.set(
      name,
      registrations.filter(registration => !isMeant(registration)),
    )
  }
}
