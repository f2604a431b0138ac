import { whenAborted } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'

/** Hides the close button, and in a store the clerk's way out, until the signal aborts: the journey must not be cut off. */
export function hideCloseButton({ event }: { event: JourneyToolkit['event'] }, signal: AbortSignal): void {
  event('toggleCloseButton', { show: false })
  whenAborted(signal, () => {
    event('toggleCloseButton', { show: true })
    // That gives back the clerk's way out. The app on a phone has no such button here.
    event('toggleCloseButton', { show: false, skipRetail: true })
  })
}
