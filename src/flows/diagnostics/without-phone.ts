import { whenAborted } from '#shared'
import type { DiagnosticsSession } from './session.ts'

/** What was found out can be read without the phone, for as long as the page is there. */
export function readWithoutPhone({ toolkit: { event } }: DiagnosticsSession, page: AbortSignal): void {
  event('continueOnDisconnect', true)
  whenAborted(page, () => event('continueOnDisconnect', false))
}

/** Does from such a page what can't go on without the phone. */
export async function workOnPhone<Result>(session: DiagnosticsSession, work: () => Promise<Result>): Promise<Result> {
  session.toolkit.event('continueOnDisconnect', false)
  return openOverPage(session, work)
}

/** Does from such a page what says by itself whether it needs the phone. */
export async function openOverPage<Result>(
  { toolkit: { event } }: DiagnosticsSession,
  work: () => Promise<Result>,
): Promise<Result> {
  return work().finally(() => event('continueOnDisconnect', true))
}

/** Has such a page offer what can be done with the phone, or without it. */
export function redrawWithPhone({ toolkit: { on } }: DiagnosticsSession, redraw: () => void, page: AbortSignal): void {
  on('deviceRemoval', redraw, page)
  on('deviceArrival', redraw, page)
}
