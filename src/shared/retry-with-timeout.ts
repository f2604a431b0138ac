import { within } from './timing.ts'

interface Patience {
  /** What developers read of an attempt that failed. */
  name: string
  attempts: number
  /** For each. */
  milliseconds: number
  signal?: AbortSignal | undefined
}

/**
 * Tries an operation until it succeeds in time. An attempt that fails still lasts its whole time, which gives the other
 * side that time to get ready. Once the signal has aborted, none follows.
 */
export async function retryWithTimeout<Value>(
  operation: () => Promise<Value>,
  { name, attempts, milliseconds, signal }: Patience,
): Promise<Value> {
  for (let attempt = 0; attempt < attempts; attempt += 1) {
    const succeeded = new Promise<{ value: Value }>(resolve => {
      operation().then(
        value => resolve({ value }),
        error => console.warn(`createRealPromise exception ${name}`, error),
      )
    })
    const success = await within(milliseconds, succeeded)
    if (success) return success.value
    if (signal?.aborted) break
  }
  throw new Error(`${name} did not succeed in ${attempts} attempts`)
}
