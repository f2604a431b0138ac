/*
 * Sample inputs for both footers of `CardPreviewView`: without `actions` it draws one button from
 * `buttonTitle`, with them one for each. "buy" carries an `action` and "later" does not, so their
 * presses send different events.
 */
import { viewStates } from '../view-states.testing.ts'

const preview = {
  title: 'Keep your photos safe',
  cardContent: 'If your phone is lost or breaks, your photos are still there.',
  description: '<ul><li>50 GB in the cloud</li><li>The first three months are free</li></ul>',
  icon: { icon: 'cloud_upload', iconType: 'material' },
  buttonTitle: 'Save my photos',
} as const

export const states = viewStates('CardPreviewView', {
  'with one way on': { preview },
  'with several': {
    preview: {
      ...preview,
      actions: [
        { id: 'buy', title: 'Save my photos', action: {} },
        { id: 'later', title: 'Not now' },
      ],
    },
  },
})
