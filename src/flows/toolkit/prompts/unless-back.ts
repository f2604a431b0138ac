import type { JourneyToolkit } from '../../journey.ts'

/** What the work gives, or nothing when the customer goes back meanwhile. The flow then says how it goes on. */
export async function unlessBack<Value>(
  { action, on }: Pick<JourneyToolkit, 'action' | 'on'>,
  work: Promise<Value>,
): Promise<Value | undefined> {
  const waiting = new AbortController()
  const back = new Promise<undefined>(resolve => on('back', () => resolve(undefined), waiting.signal))
  const outcome = await action(Promise.race([work, back]))
  waiting.abort()
  return outcome
}
