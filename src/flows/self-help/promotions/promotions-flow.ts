import { array, type InferOutput, object, optional, string } from 'valibot'
import type { Sent } from '#contracts'
import type { PromotionView } from '#contracts/cards'
import { apiRoot } from '#device'
import type { Translate } from '#engine'
import { ActionState, documentContract } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import { actionTypeData } from '../../tile-actions/card-document.ts'
import { createTileActionRunner } from '../../tile-actions/tile-action-runner.ts'
import {
  captions,
  configurationDomainNames,
  createFlowLogger,
  createPreloaderHelper,
  defineReporter,
  loadDomainConfiguration,
  onPress,
  record,
  Slot,
  text,
} from '../../toolkit/index.ts'

/** An offer with a page of its own. Texts are caption keys. */
const promotion = object({
  id: string(),
  reportingName: text,
  promoBarcode: text,
  title: text,
  description: text,
  termsAndCondition: optional(object({ title: text, description: text })),
  buttons: optional(
    array(
      object({
        id: string(),
        caption: text,
        displayName: text,
        /** An `ActionType`, in any letter case. `data` is what that reads. */
        type: text,
        data: optional(actionTypeData, {}),
      }),
    ),
    [],
  ),
})
export type PromotionConfig = InferOutput<typeof promotion>

export const promotionsDocument = documentContract(
  configurationDomainNames.promotions,
  object({ strings: optional(captions, {}), promotions: array(promotion) }),
)

const createPromotionsReporter = defineReporter('promotionsSessionGuid', {
  promotionStart: record('promotion_start', (reportingName?: string) => ({ reportingName })),
  termsAndConditionClicked: record('promotion_terms_and_condition_clicked'),
  promotionActionSelected: record('promotion_action_selected', (displayName?: string) => ({ displayName })),
})

const log = createFlowLogger(promotionsDocument.name)

/** Shows one offer, until the customer has taken it up or goes back. */
export const promotionsFlow: JourneyFlow<{ promotionId?: string }, object> = async toolkit => {
  const { action, input, on, signal, strings, tx, view, views } = toolkit
  const { promotionId, logger } = input
  const reporter = createPromotionsReporter(logger, signal)
  const preloader = createPreloaderHelper(toolkit)
  preloader.show({ information: '' })
  const document = await loadDomainConfiguration(promotionsDocument)
  strings(document.strings)
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  const offer = document.promotions.find(({ id }) => id.toLowerCase() === promotionId?.toLowerCase())
  if (!offer) {
    log.log(`Error: promotion id: ${promotionId} not found in configured promotions`)
    return {}
  }

  reporter.promotionStart(offer.reportingName)
  const page = view(Slot.Page, views.Promotion, buildPromotionViewInput(offer, tx))
  const runner = createTileActionRunner({ ...toolkit, device, logger })
  let isBusy = false
  on('back', () => isBusy || page.done(undefined), page.signal)
  const { termsAndCondition: terms } = offer
  page.on(
    'openTermsAndCondition',
    onPress(toolkit, async () => {
      reporter.termsAndConditionClicked()
      if (!terms) return
      const prompt = view(Slot.Question, views.Prompt, {
        title: tx(terms.title ?? ''),
        description: tx(terms.description ?? ''),
        options: [],
        showCloseButton: true,
      })
      isBusy = true
      await Promise.race([prompt, on('back')])
      prompt.remove()
      isBusy = false
    }),
  )
  page.on(
    'buttonSelected',
    onPress(toolkit, async ({ id }) => {
      const button = offer.buttons.find(each => each.id === id)
      if (!button) return
      reporter.promotionActionSelected(button.displayName)
      isBusy = true
      if (button.type) await runner.handleAction({ ...button.data, actionType: button.type })
      page.done(undefined)
    }),
  )
  await action(page)
  return {}
}

/** Makes the input of the page. The values fill the placeholders of its texts. */
export function buildPromotionViewInput(
  { promoBarcode, title = '', description = '', termsAndCondition, buttons }: PromotionConfig,
  tx: Translate,
  values?: object,
): Sent<PromotionView['input']> {
  return {
    promoBarcode: promoBarcode && tx(promoBarcode, values),
    title: tx(title, values),
    description: tx(description, values),
    termsAndConditionsButton: termsAndCondition && tx('terms_and_conditions_link'),
    buttons: buttons.map(({ id, caption = '' }) => ({
      id,
      state: ActionState.Enabled,
      strings: { caption: tx(caption) },
    })),
  }
}
