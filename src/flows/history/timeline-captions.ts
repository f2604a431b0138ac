import type { Translate } from '#engine'
import type { TimelineTextKey } from './timeline-text-keys.ts'

/** Captions by the keys that documents of the history have. */
export function captionsOf(tx: Translate) {
  return (key: `${TimelineTextKey}`) => tx(key)
}
