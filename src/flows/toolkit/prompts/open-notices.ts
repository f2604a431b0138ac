import type { ViewHandle } from '#engine'
import { whenAborted } from '#shared'

/**
 * Closes each notice that stands over a page, the latest last, with the view that it stands in: a store has a page in each tab. Back
 * is for them, and no journey hears of it.
 */
export const openNotices = new Map<() => void, ViewHandle | undefined>()

/** Has Back close a notice for as long as its view or flow lasts. */
export function closeWithBack(
  close: () => void,
  { signal, parent }: { signal: AbortSignal; parent?: ViewHandle | undefined },
): void {
  openNotices.set(close, parent)
  whenAborted(signal, () => openNotices.delete(close))
}
