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
