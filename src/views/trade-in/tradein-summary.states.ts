/*
 * Hands viewStates the sample props for TradeinSummary. They build on two bases, offer for a phone
 * that is taken and refused for one that isn't, which the other states reuse or spread with a few
 * fields added or replaced. The states offer, explained and codes are the same object, told apart
 * by the press option at the end.
 */
import { EligibilityResult } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * Also spread into the voucher state, which adds a third quote in a new array and leaves this one
 * at two.
 */
const quotes = [
  { value: '£240.00', title: 'In any of our stores', description: 'Paid at once, or off your next phone' },
  { value: '£215.00', title: 'By post', description: 'Paid to your bank account once your phone has arrived' },
]
/**
 * The first action is the one that the summary repeats below the quotes. It is primary and so
 * drawn filled; the second has no type and is outlined.
 */
const additionalContent = {
  title: 'What comes next',
  steps: [
    { title: 'Save what is yours', body: 'Back up your photos and messages, or move them to your new phone.' },
    { title: 'Bring your phone in', body: 'Show the code. It takes ten minutes.' },
  ],
  actions: [
    { id: 'continue', type: 'primary', strings: { caption: 'Continue' } },
    { id: 'close', strings: { caption: 'Maybe later' } },
  ],
}
/**
 * Holds what the plain summary needs to open its other pages: the prompt for the explanation and
 * scannableView for the codes.
 */
const offer = {
  state: EligibilityResult.Eligible,
  eligibilityMessage: {
    title: 'Your phone is worth it',
    description: 'Thank you for looking after it so well.',
    icon: { icon: 'check_circle' },
  },
  quotes,
  quotesHeader: { title: 'Our offer', description: 'It holds until 24 June 2027.' },
  quotesExplainedCaption: 'What is the difference?',
  quotesExplainedPrompt: {
    title: 'Two ways to be paid',
    description: 'We pay a little more in our shops, since we need no parcel.',
    options: [{ id: 'ok', caption: 'Got it' }],
  },
  quotesReferenceCode: {
    title: 'Your code',
    expiration: '14 days',
    description: 'Show it in any of our shops.',
    code: 'KT20487731',
  },
  additionalContent,
  scannableView: {
    title: 'For our staff',
    description: 'Hold your phone under the scanner.',
    showCodesButtonCaption: 'Show the codes',
    backButtonCaption: 'Back',
    doneButtonCaption: 'Done',
    scannableCodes: [
      { code: '354078122334012', caption: 'IMEI', presentationMethod: 'barcode128', showCode: true },
      { code: 'ALD-AM720-128-A', caption: 'Article', presentationMethod: 'qr' },
    ],
  },
}
/**
 * Without title, icon or steps the summary leaves out its panel of next steps, and without quotes
 * it shows no action below the offer.
 */
const refused = {
  state: EligibilityResult.Ineligible,
  eligibilityMessage: {
    message: "We can't buy this phone",
    reason: 'It was reported lost or stolen. If it is yours, call us and we will clear that up.',
    retryButtonCaption: 'Check again',
  },
  additionalContent: { steps: [], actions: [{ id: 'close', strings: { caption: 'Close' } }] },
}

/**
 * The texts under press match captions in the props above, the first without its question mark, so
 * they should change together. In promotion, 'Continue' is the caption of the action with the id
 * 'continue', which showMarketingPromotionOnActionIds lists.
 */
export const states = viewStates(
  'TradeinSummary',
  {
    offer,
    explained: offer,
    codes: offer,
    extras: {
      ...offer,
      quoteFourthOption: {
        icon: { icon: 'autorenew' },
        title: 'A new phone each year',
        description: 'Ask us about it',
      },
      bonusPerOffer: { icon: { icon: 'redeem' }, body: '£20 more if you take a new phone with you' },
    },
    refused,
    tooSoon: { ...refused, restrictionMessage: 'You can try again in 00:49:59' },
    voucher: {
      ...offer,
      useVoucherLayout: true,
      quotes: [...quotes, { value: '£200.00', title: 'As a gift card' }],
      toggleQuotesButton: { showMoreCaption: 'More ways to be paid', showLessCaption: 'Fewer' },
    },
    promotion: {
      ...offer,
      useVoucherLayout: true,
      strings: { currency: '£' },
      promotionData: {
        promotion: {
          id: 'upgrade',
          cardHeader: { title: 'Put it towards a new phone' },
          cardContent: 'Take the Aldermoor Eight today, and we add £50 to your offer.',
          cardMedia: { image: { icon: 'phone_android' } },
          cardActions: [
            { id: 'order', label: 'See the phone' },
            { id: 'continue', label: 'No, thanks' },
          ],
          data: { finalPrice: 290 },
        },
        showMarketingPromotionOnActionIds: ['continue'],
      },
    },
  },
  { press: { explained: ['What is the difference'], codes: ['Show the codes'], promotion: ['Continue'] } },
)
