import { whenAborted } from '#shared'

/** Closes each notice that stands over the page, the latest last. Back is for them, and no journey hears of it. */
export const openNotices = new Set<() => void>()

/** Has Back close a notice until the signal aborts. */
export function closeWithBack(close: () => void, signal: AbortSignal): void {
  openNotices.add(close)
  whenAborted(signal, () => openNotices.delete(close))
}
