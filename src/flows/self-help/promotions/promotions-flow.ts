import type { Sent } from '#contracts'
import type { PromotionView } from '#contracts/cards'
import { apiRoot } from '#device'
import type { Translate } from '#engine'
import { ActionState } from '#shared'
import type { JourneyFlow, JourneyToolkit } from '../../journey.ts'
import { createTileActionRunner } from '../../tile-actions/tile-action-runner.ts'
import {
  createFlowLogger,
  createOverlay,
  createPreloaderHelper,
  defineReporter,
  loadDomainConfiguration,
  onPress,
  record,
  Slot,
  unlessBack,
} from '../../toolkit/index.ts'
import { type PromotionConfig, promotionsDocument } from './promotions-document.ts'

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
  const document = await unlessBack(toolkit, loadDomainConfiguration(promotionsDocument))
  if (!document) return {}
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
  const overlay = createOverlay()
  on('back', () => overlay.isOpen || page.done(undefined), page.signal)
  const { termsAndCondition: terms } = offer
  page.on(
    'openTermsAndCondition',
    onPress(toolkit, async () => {
      reporter.termsAndConditionClicked()
      await overlay.run(() => showTerms(toolkit, terms))
    }),
  )
  page.on(
    'buttonSelected',
    onPress(toolkit, async ({ id }) => {
      const button = offer.buttons.find(each => each.id === id)
      if (!button) return
      reporter.promotionActionSelected(button.displayName)
      const { data, type } = button
      if (type) await overlay.run(() => runner.handleAction({ ...data, actionType: type }))
      page.done(undefined)
    }),
  )
  await action(page)
  return {}
}

/** Shows the terms of an offer until they are closed. */
export async function showTerms(
  { on, tx, view, views }: Pick<JourneyToolkit, 'on' | 'tx' | 'view' | 'views'>,
  terms: PromotionConfig['termsAndCondition'],
): Promise<void> {
  if (!terms) return
  const prompt = view(Slot.Question, views.Prompt, {
    title: tx(terms.title ?? ''),
    description: tx(terms.description ?? ''),
    options: [],
    showCloseButton: true,
  })
  await Promise.race([prompt, on('back')])
  prompt.remove()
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
