/*
 * Starts one worker for computer vision and returns a function that sends it a look and promises
 * the answer. The look's name decides the types of its parameters and its result.
 */
import { whenAborted } from '#shared'
import type { Frame } from './sight.ts'
import type { Looks } from './sight.worker.ts'

export type Sight = ReturnType<typeof openSight>

/** Looks at frames beside the page, until the signal aborts. One look follows another. */
export function openSight(signal: AbortSignal) {
  const worker = new Worker(new URL('./sight.worker.ts', import.meta.url), { type: 'module' })
  whenAborted(signal, () => worker.terminate())
  return <Look extends keyof Looks>(look: Look, frame?: Frame, params?: Parameters<Looks[Look]>[2]) =>
    new Promise<ReturnType<Looks[Look]>>((resolve, reject) => {
      // Each call replaces the handlers on the shared worker, so await one look before asking for
      // the next; otherwise the first answer would settle the later promise.
      worker.onerror = () => reject(new Error('The computer-vision library did not load'))
      worker.onmessage = ({ data }) => ('error' in data ? reject(new Error(data.error)) : resolve(data.seen))
      worker.postMessage({ look, frame, params })
    })
}
