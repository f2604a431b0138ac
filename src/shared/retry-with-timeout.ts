import { within } from './timing.ts'

/**
 * Tries an operation until it succeeds in time. An attempt that fails still lasts its whole time, which gives the other
 * side that time to get ready.
 */
export async function retryWithTimeout<Value>(
  operation: () => Promise<Value>,
  { name, attempts, milliseconds }: { name: string; attempts: number; milliseconds: number },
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
  }
  throw new Error(`${name} did not succeed in ${attempts} attempts`)
}
