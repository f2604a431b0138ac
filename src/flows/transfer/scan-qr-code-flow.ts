import type { FlowProcedure } from '#engine'
import type { JourneyNotifications, ShellEvents } from '../journey.ts'

/** Reads a code with the camera. Answers nothing when the customer went back, or closed the camera. */
export const scanQrCodeFlow: FlowProcedure<
  { closeCaption?: string } | undefined,
  string | undefined,
  ShellEvents,
  JourneyNotifications
> = async ({ input, ask, on, views }) => {
  const left = on('back').then(() => undefined)
  const closeButton = { id: 'close', caption: input?.closeCaption ?? '' }
  const answer = await Promise.race([ask(0, views.ScanCode, { closeButton }), left])
  return answer?.result || undefined
}
