import { within } from './timing.ts'

/**
 * Tries an operation until it succeeds in time. An attempt that fails still lasts its whole time, which gives the other
 * side that time to get ready. Once the signal has aborted, none follows.
 */
export async function retryWithTimeout<Value>(
  operation: () => Promise<Value>,
  {
    name,
    attempts,
    milliseconds,
    signal,
  }: { name: string; attempts: number; milliseconds: number; signal?: AbortSignal },
): Promise<Value> {
  for (let attempt = 0; attempt < attempts && !(attempt > 0 && signal?.aborted); attempt += 1) {
    const succeeded = new Promise<{ value: Value }>(resolve => {
      operation().then(
        value => resolve({ value }),
        error => console.warn(`createRealPromise exception ${name}`, error),
      )
    })
    const success = await within(milliseconds, succeeded)
    if (success) return success.value
  }
  throw new Error(`${name} did not succeed in ${attempts} attempts`)
}
