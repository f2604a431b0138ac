/** Runs the clean-up when the signal aborts, or at once if it has. Answers how to call that off. */
export function whenAborted(signal: AbortSignal, cleanUp: () => void): () => void {
  // A signal would take the same function twice for one.
  const listener = () => cleanUp()
  if (signal.aborted) cleanUp()
  else signal.addEventListener('abort', listener, { once: true })
  return () => signal.removeEventListener('abort', listener)
}

/** Waits for the work. Once the signal has aborted, the code behind the wait never goes on. */
export async function unlessAborted<T>(signal: AbortSignal, work: PromiseLike<T>): Promise<T> {
  try {
    const value = await work
    if (!signal.aborted) return value
  } catch (error) {
    if (!signal.aborted) throw error
  }
  return new Promise<never>(() => {})
}
