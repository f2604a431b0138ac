import type { ShownCard } from '#contracts/cards'
import { startsJourneys } from '../widgets/home/journey-buttons.ts'

/** What a button of the card does. Where the home screen starts the journey that it names, nothing else is to happen. */
export function cardButton({ journeyId }: ShownCard, onPress: () => void) {
  return { 'data-journeyid': journeyId, onClick: () => (journeyId && startsJourneys()) || onPress() }
}

/** A card's actions as the buttons of an open card: first what the card is about, then the quiet ways out. */
export function cardOptions(actions: ShownCard['cardActions'] = []) {
  return actions.map(({ id, label = '' }, index) => ({
    id,
    caption: label,
    level: index === 0 ? 'primary' : 'alternative',
  }))
}
