import type { Translate } from '#engine'

/** What the button says that leads on where a document has none. */
export const wayOnWords = { summary_way_on_continue: 'Continue', summary_way_on_close: 'Close' }

/** The last way on from a summary, which some phones have no key to leave. */
export function wayOn(id: 'continue' | 'close', tx: Translate) {
  const type = id === 'continue' ? 'primary' : 'secondary'
  return { id, state: 'enabled', type, strings: { caption: tx(`summary_way_on_${id}`) } } as const
}
