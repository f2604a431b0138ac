/*
 * Gives sample inputs for the Promotion view: one with all the parts that the view draws, and one
 * that tries long wording.
 */
import { ActionState } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const button = (id: string, caption: string) => ({ id, state: ActionState.Enabled, strings: { caption } })

/**
 * `long texts` has neither a barcode nor terms, so it also shows the page without them.
 */
export const states = viewStates('Promotion', {
  usual: {
    promoBarcode: 'SAVE-20-CASE',
    title: '20 % off any case',
    description: 'Show this code at the till of any of our shops.',
    buttons: [button('shops', 'Find a shop'), button('later', 'Not now')],
    termsAndConditionsButton: 'Terms of this offer',
  },
  'long texts': {
    title: 'One month of our largest plan for free, for you and for up to four more people',
    description: 'Choose the people whom you want to share it with. '.repeat(6),
    buttons: [button('choose', 'Choose the people whom I want to share it with')],
  },
})
