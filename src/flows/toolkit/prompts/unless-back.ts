import type { JourneyToolkit } from '../../journey.ts'
import type { Overlay } from './overlay.ts'

/**
 * What the work gives, or nothing when the customer goes back meanwhile. The flow then says how it goes on. Where something may lie
 * over the wait, such as a question, Back belongs to that.
 */
export async function unlessBack<Value>(
  { action, on }: Pick<JourneyToolkit, 'action' | 'on'>,
  work: Promise<Value>,
  overlay?: Pick<Overlay, 'isOpen'>,
): Promise<Value | undefined> {
  const waiting = new AbortController()
  const back = new Promise<undefined>(resolve => {
    on('back', () => overlay?.isOpen || resolve(undefined), waiting.signal)
  })
  const outcome = await action(Promise.race([work, back]))
  waiting.abort()
  return outcome
}
