import type { ShownCard } from '#contracts/cards'

/** What a button of the card does. Where it names a journey, the home screen starts that, and nothing else is to happen. */
export function cardButton({ journeyId }: ShownCard, onPress: () => void) {
  return journeyId ? { 'data-journeyid': journeyId } : { onClick: onPress }
}

/** A card's actions as the buttons of an open card: first what the card is about, then the quiet ways out. */
export function cardOptions(actions: ShownCard['cardActions'] = []) {
  return actions.map(({ id, label = '' }, index) => ({
    id,
    caption: label,
    level: index === 0 ? 'primary' : 'alternative',
  }))
}
