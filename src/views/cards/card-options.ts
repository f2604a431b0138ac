import { use } from 'react'
import type { ShownCard } from '#contracts/cards'
import { sharedComputerContext } from '../widgets/phone/shared-computer-context.ts'

/**
 * What a button of the card does. Where it names a journey, the home screen of a phone starts that, and nothing else is to happen. A
 * store's listens to no such buttons.
 */
export function cardButton({ journeyId }: ShownCard, onPress: () => void) {
  const isInStore = use(sharedComputerContext)
  return journeyId && !isInStore ? { 'data-journeyid': journeyId } : { onClick: onPress }
}

/** A card's actions as the buttons of an open card: first what the card is about, then the quiet ways out. */
export function cardOptions(actions: ShownCard['cardActions'] = []) {
  return actions.map(({ id, label = '' }, index) => ({
    id,
    caption: label,
    level: index === 0 ? 'primary' : 'alternative',
  }))
}
