import { deferred, isRecord } from '#shared'
import type { Call } from './handlers.ts'
import type { Surroundings } from './phone.ts'
import type { PhoneState } from './phone-state.ts'

/** A request while it runs: what its handler works with, and the way to pass on what the app tells it. */
export interface RunningCall extends Call<Record<string, unknown>, Record<string, unknown>> {
  tell(name: string, data?: unknown): void
  /** Whether the handler wants to hear anything. */
  listens(): boolean
}

export function startCall(surroundings: Surroundings, fire: (name: string, data: unknown) => void): RunningCall {
  const { state } = surroundings
  const stop = deferred<void>()
  const listeners: { name: string; listener: (data: never) => void }[] = []

  const call: RunningCall = {
    ...surroundings,
    get now() {
      return state.current
    },
    change: state.change,
    fire: (name, ...[data]) => fire(name, data),
    hear: (name, listener) => void listeners.push({ name, listener }),

    stopped(withinMs = -1) {
      if (withinMs < 0) return stop.promise
      return new Promise(resolve => {
        const timer = setTimeout(resolve, withinMs)
        stop.promise.then(() => {
          clearTimeout(timer)
          resolve()
        })
      })
    },

    async watch(pick, listener, withinMs) {
      const read = (phone: PhoneState) => (typeof pick === 'function' ? pick(phone) : phone[pick as keyof PhoneState])
      let last = read(state.current)
      const unlisten = state.listen(now => {
        const value = read(now)
        if (Object.is(value, last)) return
        last = value
        listener(value as never)
      })
      await call.stopped(withinMs)
      unlisten()
    },

    listens: () => listeners.length > 0,

    tell(name, data) {
      // An app can say everything through "notify", too, with the name inside.
      if (name === 'notify' && isRecord(data)) return call.tell(String(data.name), data.data)
      if (name === 'stop') stop.resolve()
      for (const each of listeners) if (each.name === name) each.listener(data as never)
    },
  }
  return call
}
