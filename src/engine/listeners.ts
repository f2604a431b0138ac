import { whenAborted } from '#shared'
import { callSafely } from './cancellation.ts'
import type { Listen, SendEvent, StopListening } from './toolkit.ts'

type Listener = (data: unknown) => unknown
type GlobalListener = (name: string, data: unknown) => unknown

/** Those who listen to one source of events, in the order in which they registered. */
export class Listeners<Events extends object> {
  private readonly byName = new Map<string, Listener[]>()
  private readonly forAll: GlobalListener[] = []

  /** Calls every listener of the name, then those that hear everything. One that throws keeps the event from no other. */
  readonly dispatchEvent = ((name: string, data?: unknown) => {
    for (const listener of this.byName.get(name) ?? []) callSafely(() => listener(data))
    for (const listener of [...this.forAll]) callSafely(() => listener(name, data))
  }) as SendEvent<Events>

  readonly registerEventListener = ((name: string, callback?: Listener, signal?: AbortSignal) => {
    if (callback) {
      this.add(name, callback)
      if (signal) whenAborted(signal, () => this.remove(name, callback))
      return undefined
    }
    return new Promise<unknown>(resolve => {
      const once: Listener = data => {
        this.remove(name, once)
        resolve(data)
      }
      this.add(name, once)
    })
  }) as Listen<Events>

  /** Removes every registration of the callback under the name, or, without one, all that the name has. */
  readonly removeEventListener = ((name: string, callback?: Listener) =>
    this.remove(name, callback)) as StopListening<Events>

  readonly addGlobalEventListener = (callback: GlobalListener): void => {
    this.forAll.push(callback)
  }

  /** Removes the callback's first registration, or, without one, all listeners that hear everything. */
  readonly removeGlobalEventListener = (callback?: GlobalListener): void => {
    const first = callback ? this.forAll.indexOf(callback) : 0
    if (first >= 0) this.forAll.splice(first, callback ? 1 : this.forAll.length)
  }

  private add(name: string, callback: Listener): void {
    this.byName.set(name, [...(this.byName.get(name) ?? []), callback])
  }

  private remove(name: string, callback: Listener | undefined): void {
    this.byName.set(name, callback ? (this.byName.get(name) ?? []).filter(listener => listener !== callback) : [])
  }
}
