import type { ShownCard } from '#contracts/cards'

/** A card's actions as the buttons of an open card: first what the card is about, then the quiet ways out. */
export function cardOptions(actions: ShownCard['cardActions'] = []) {
  return actions.map(({ id, label = '' }, index) => ({
    id,
    caption: label,
    level: index === 0 ? 'primary' : 'alternative',
  }))
}
