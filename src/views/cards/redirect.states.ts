/*
 * Gives sample inputs for the Redirect view, which has two shapes: a page of cards, and a page
 * around what is known of the phone. The states that set `actionsDataWithoutTilesView` take the
 * second shape, the others the first. The constants at the top are shared, so a change to one of
 * them can show in several states.
 */
import { viewStates } from '../view-states.testing.ts'
import { popUpsListInput } from './samples.testing.ts'

/**
 * Builds a card with a single action. The view reports a card's first action, so pressing the card
 * `store` gives the card id `store` with the action id `open`.
 */
const tile = (id: string, icon: string, title: string, subheader?: string) => ({
  id,
  isExplorer: true,
  cardHeader: { title, subheader, thumbnail: { icon } },
  cardActions: [{ id: 'open', label: 'Open' }],
})

/**
 * The phone state below refers to these cards by id: its buttons name `test` and `call` as their
 * `tileId`. Rename one here and it has to be renamed there too.
 */
const tiles = [
  tile('test', 'troubleshoot', 'Test the whole phone', 'Screen, sound, battery and more.'),
  tile('call', 'call', 'Talk to us'),
]

/**
 * With `subCategories`, a card becomes a heading over a grid of its own instead of a tile. It
 * needs no actions, because the heading takes no press.
 */
const group = {
  id: 'visit',
  cardHeader: { title: 'Come by' },
  subCategories: [tile('store', 'storefront', 'Find a store'), tile('book', 'event', 'Choose a time')],
}

/**
 * This `alt` has the same wording as the entry under `press` for the state `how the price is
 * found`, so the two must change together.
 */
const info = { icon: 'info', accessibilityOptions: { alt: 'How we find the price' } }

export const states = viewStates(
  'Redirect',
  {
    usual: {
      viewStrings: { title: 'How else can we help?' },
      tiles: [...tiles, group],
      notifications: [
        {
          id: 'network',
          cardMedia: { image: { icon: 'cell_tower' } },
          cardContent: 'We are improving the network near you tonight',
          cardActions: [{ id: 'more', icon: { icon: 'chevron_right' } }],
        },
      ],
      tradeInHistory: {
        title: 'Your last offer',
        value: '180 £',
        description: 'Expires in 3 days',
        image: { icon: 'sell' },
        buttonLabel: 'See the offer',
      },
      finishButton: { caption: 'I have what I need', variant: 'outlined' },
    },
    'about the phone': {
      viewStrings: { exploreTitle: 'More to discover' },
      tiles,
      deviceStore: { friendlyName: 'Aldermoor Seven' },
      latestTroubleShootSession: { lastTime: '2024-03-05T10:00:00' },
      showExplorer: true,
      popUpsCarousel: { ...popUpsListInput, useSlider: true },
      actionsDataWithoutTilesView: {
        deviceCheckUp: {
          title: 'Check-up',
          icon: { icon: 'monitor_heart' },
          description: 'See in a few minutes whether everything works.',
          dateExpireText: 'Last checked on',
          button: { title: 'Check my phone', tileId: 'test' },
        },
        resaleValue: {
          title: 'Value',
          icon: { icon: 'sell' },
          description: 'That is what you could get for it.',
          infoDialog: { title: 'How we find the price', description: 'It depends on the model.', openIcon: info },
        },
        initialQuote: { value: '180 £' },
        repairPart: {
          title: 'A new screen',
          icon: { icon: 'smartphone' },
          description: 'Put in while you wait.',
          currency: '£',
          price: { type: 'declaredValue', value: 129 },
          button: { title: 'Call us', tileId: 'call' },
        },
      },
    },
    'how the price is found': {
      actionsDataWithoutTilesView: {
        resaleValue: {
          title: 'Value',
          infoDialog: { title: 'How we find the price', description: 'It depends on the model.', openIcon: info },
        },
      },
    },
    'long texts': {
      viewStrings: { title: 'What else would you like us to do for you and for your phone today?' },
      tiles: [
        tile(
          'long',
          'build',
          'Everything that you always wanted to know about the repair of your phone',
          'From the first call until the parcel with your phone is back at your door, with all that it costs on the way.',
        ),
      ],
      finishButton: { caption: 'Thank you, I have everything that I need for today' },
    },
  },
  { press: { 'how the price is found': ['How we find the price'] } },
)
