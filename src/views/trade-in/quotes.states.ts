/*
 * Hands viewStates two sample sets of props for the Quotes view, with quotes, an explanation, a
 * reference code and two actions. Both names go through the same map callback, so their props are
 * equal, and only the press option sets them apart.
 */
import { viewStates } from '../view-states.testing.ts'

/**
 * The text under press for 'explained' is quotesExplainedCaption without its question mark, so the
 * two should change together.
 */
export const states = viewStates(
  'Quotes',
  Object.fromEntries(
    ['usual', 'explained'].map(name => [
      name,
      {
        quotesHeader: { title: 'This is what we pay', description: 'As soon as your phone has arrived.' },
        quotes: [
          { value: '£240.00', title: 'Off your next bills', description: 'Starting with the next one' },
          { value: '£215.00', title: 'To your bank account' },
        ],
        quotesExplainedCaption: 'What is the difference?',
        quotesExplainedPrompt: {
          title: 'Two ways to be paid',
          description: 'We add a little when the money stays with us.',
          icon: { icon: 'account_balance_wallet' },
          options: [
            { id: 'ok', caption: 'Got it' },
            { id: 'later', caption: 'I decide later', variant: 'outlined' },
          ],
        },
        quotesReferenceCode: {
          title: 'Your code',
          expiration: '14 days',
          description: 'Show it in any of our shops.',
          code: 'KT204877',
        },
        actions: [
          { id: 'continue', caption: 'Take the offer' },
          { id: 'decline', caption: 'Keep my phone', variant: 'outlined' },
        ],
      },
    ]),
  ),
  { press: { explained: ['What is the difference'] } },
)
