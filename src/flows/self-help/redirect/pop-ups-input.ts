import type { Sent } from '#contracts'
import type { PopUpsListView } from '#contracts/cards'
import { matchPopupCondition } from '../../popups/popup-conditions.ts'
import { createPopupReporter } from '../../popups/popup-reporter.ts'
import { createPromotionHelpers } from '../marketing/saved-promotions.ts'
import { createCardInput } from './card-input.ts'
import type { RedirectSession } from './redirect-flow.ts'

/** Lists what there is for the customer: the offers that they earned, then the cards whose conditions hold. */
export async function buildPopupsListInput(session: RedirectSession): Promise<Sent<PopUpsListView['input']>> {
  const { device, document, offersGiven, options, variant } = session
  const { popupListIds, popupListLimit, showCarousel, useMarketingPromotions } = options
  const { tx } = session.toolkit
  await offersGiven
  const promotions = useMarketingPromotions ? createPromotionHelpers({ device, tx }) : undefined
  const earned = (await promotions?.getConvertedCards({ type: 'cardPopUp' })) ?? []
  if (promotions) {
    const reporter = createPopupReporter()
    const saved = await promotions.getConvertedCards({ type: 'marketingPromotion' })
    for (const promotion of saved) reporter.marketingPromotionsConditions(promotion, variant.id)
  }

  const listed = document.popupsList.filter(({ id }) => popupListIds.includes(id))
  const isDue = await Promise.all(listed.map(popup => matchPopupCondition({ popup, device, mayWait: false })))
  const due = listed.filter((_, place) => isDue[place])
  const cards = document.tiles
    .filter(({ id, isFeaturedPopUp }) => isFeaturedPopUp && due.some(popup => popup.id === id))
    .slice(0, popupListLimit)
    .map((card, place) => {
      const { condition, priority } = due.find(({ id }) => id === card.id) ?? {}
      return { ...createCardInput(card, tx), condition, priority: priority || 100 * (place + 1) }
    })
    .sort((one, other) => one.priority - other.priority)
  return {
    popUps: [...earned.map(card => ({ ...createCardInput(card, tx), data: card.data })), ...cards],
    strings: {
      title: tx('popups_list_title'),
      missingPopupsTitle: tx('popups_no_list_title'),
      buttonOpenPopUpTitle: tx('popups_button_open_popup_title'),
      expireDescription: tx('popups_expire_date_description'),
      sliderTitle: tx('popups_slider_title'),
      buttonOpenSliderPopUpTitle: tx('popups_button_open_slider_title'),
      currency: tx('currency'),
    },
    useSlider: showCarousel,
  } as Sent<PopUpsListView['input']>
}
