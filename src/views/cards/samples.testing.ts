/*
 * Holds a sample input of two pop-ups and their strings, which the Redirect states spread into
 * their carousel with `useSlider` added.
 */
import type { PopUpsListView } from '#contracts/cards'

/**
 * The pop-ups cover different fields: the first has an end date and two actions, the second has
 * price data and names its action in `actionToUse`. That name has to equal the id of one of the
 * pop-up's own actions, here `see`.
 */
export const popUpsListInput: PopUpsListView['input'] = {
  popUps: [
    {
      id: 'backup',
      cardHeader: { title: 'When did you last back up?', thumbnail: { icon: 'cloud_upload' } },
      cardMedia: { image: { icon: 'cloud_upload' } },
      cardContent: 'Phones get lost. Your photos don’t have to: switch on the backup once, and it runs by itself.',
      cardActions: [
        { id: 'open', label: 'Switch on the backup' },
        { id: 'later', label: 'Not now' },
      ],
      condition: { dates: { endDate: '2030-05-01' } },
    },
    {
      id: 'tradeIn',
      cardHeader: { title: 'Your phone is worth something', thumbnail: { icon: 'sell' } },
      cardContent: 'Trade it in and save on your next one.',
      cardActions: [{ id: 'see', label: 'See my offer' }],
      actionToUse: 'see',
      data: { type: 'tradein', finalPrice: 180 },
    },
  ],
  strings: {
    title: 'Offers for you',
    missingPopupsTitle: 'No offers at the moment. Come back soon!',
    buttonOpenPopUpTitle: 'Tell me more',
    expireDescription: 'Until ',
    sliderTitle: 'Offers for you',
    buttonOpenSliderPopUpTitle: 'Have a look',
    currency: ' £',
  },
}
