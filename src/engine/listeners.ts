/** Listeners by event name, in the order in which they registered. */
export type ListenerMap = Map<string, Listener[]>
export type Listener = (data: unknown) => void

/** Calls every listener of the name. One that throws does not keep the event from the others. */
export function dispatchEvent(listeners: ListenerMap, name: string, data: unknown): void {
  for (const listener of [...(listeners.get(name) ?? [])]) callSafely(() => listener(data))
}

/** With a callback, registers it; without one, promises the data of the next event of that name. */
export function registerEventListener(listeners: ListenerMap, name: string, callback: Listener): void
export function registerEventListener(listeners: ListenerMap, name: string): Promise<unknown>
export function registerEventListener(
  listeners: ListenerMap,
  name: string,
  callback?: Listener,
): void | Promise<unknown>
export function registerEventListener(listeners: ListenerMap, name: string, callback?: Listener) {
  if (callback) {
    const registered = listeners.get(name)
    if (registered) registered.push(callback)
    else listeners.set(name, [callback])
    return
  }
  return new Promise<unknown>(resolve => {
    const once: Listener = data => {
      removeEventListener(listeners, name, once)
      resolve(data)
    }
    registerEventListener(listeners, name, once)
  })
}

/** Removes every registration of the callback under the name, or, without one, all that the name has. */
export function removeEventListener(listeners: ListenerMap, name: string, callback?: Listener): void {
  const remaining = callback ? (listeners.get(name) ?? []).filter(listener => listener !== callback) : []
  if (remaining.length > 0) listeners.set(name, remaining)
  else listeners.delete(name)
}

/** Runs a callback whose failure is not the caller's: the error surfaces as an uncaught one, on its own. */
export function callSafely(callback: () => void): void {
  try {
    callback()
  } catch (error) {
    queueMicrotask(() => {
      throw error
    })
  }
}
