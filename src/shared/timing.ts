import { whenAborted } from './when-aborted.ts'

/** Resolves after that many milliseconds, or never once the signal has aborted. */
export function sleep(milliseconds: number, signal?: AbortSignal): Promise<void> {
  return new Promise(resolve => {
    const timer = setTimeout(() => {
      forget?.()
      resolve()
    }, milliseconds)
    const forget = signal && whenAborted(signal, () => clearTimeout(timer))
  })
}

/** What the promise gives, or nothing once the time is up. */
export async function within<Value>(milliseconds: number, promise: PromiseLike<Value>): Promise<Value | undefined> {
  let timer: number | NodeJS.Timeout | undefined
  const timeUp = new Promise<undefined>(resolve => {
    timer = setTimeout(resolve, milliseconds)
  })
  try {
    return await Promise.race([promise, timeUp])
  } finally {
    clearTimeout(timer)
  }
}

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
