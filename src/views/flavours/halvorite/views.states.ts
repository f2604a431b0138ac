/*
 * Builds the halvorite states of the trade-in summary: it hands the shared states to inFlavour
 * together with one more, receipt.
 */
import { QuoteState } from '#shared'
import { states as summary } from '../../trade-in/tradein-summary.states.ts'
import { inFlavour } from '../../view-states.testing.ts'

/**
 * receipt spreads the shared offer state first, so a change to offer shows here too, except in the
 * keys set after it. Its steps go through each result that has an icon.
 */
export const summaries = inFlavour('halvorite', summary, ['tooSoon'], {
  states: {
    receipt: {
      ...summary.states.offer,
      quotes: [{ type: QuoteState.Active, value: '£240.00', model: 'Aldermoor Seven', capacity: '128' }],
      quoteFourthOption: {
        icon: { icon: 'autorenew' },
        title: 'A new phone each year',
        description: 'Swap it next June',
        price: '£9.00',
      },
      eligibilityResults: {
        title: 'What we checked',
        icons: { pass: { icon: 'check_circle' }, fail: { icon: 'cancel' }, skip: { icon: 'remove_circle_outline' } },
        steps: [
          { name: 'Screen', result: 'pass', caption: 'Free of cracks' },
          { name: 'Case', result: 'fail', caption: 'Dented' },
          { name: 'Battery', result: 'skip', caption: { icon: 'battery_unknown' } },
        ],
      },
    },
  },
})
