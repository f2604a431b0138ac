import type { JourneyToolkit } from '../journey.ts'
import { formatElapsedHms } from './session-window.ts'

const second = 1000

/** Tells the customer, second by second, how long they have to wait. Each message is nothing once the time is over. */
export function countDown(
  tx: JourneyToolkit['tx'],
  { milliseconds, errorMessage = '' }: { milliseconds: number; errorMessage?: string | undefined },
  signal: AbortSignal,
  tell: (message: string | undefined) => void,
): void {
  const end = Date.now() + milliseconds
  const tick = () => {
    const left = end - Date.now()
    tell(left > second ? `${errorMessage && tx(errorMessage)} ${formatElapsedHms(left)}` : undefined)
    if (left <= second) clearInterval(timer)
  }
  const timer = setInterval(tick, second)
  signal.addEventListener('abort', () => clearInterval(timer))
  tick()
}
