import { debugLog, FlowExitCode } from '#shared'
import {
  buildPromptInput,
  createServiceCalls,
  onPress,
  openAddress,
  type PromptConfig,
  showPromptConfig,
} from '../../toolkit/index.ts'
import { createQuoteService, type QuotedOffer } from '../../trade-in/quotes/quote-service.ts'
import { amountOf, findTradeinApiClient } from '../../trade-in/quotes/tradein-api-client.ts'
import type { EligibilityStepResult, StepData } from '../step-result.ts'
import { referenceCodeOf } from './earlier-findings.ts'
import type { StepFlow, StepToolkit } from './step-flow.ts'

const log = debugLog('qor:apps:eligibility:quotes')

/** What is asked of the customer who accepts an offer, and of one who does not. */
export enum TradeinOfferAction {
  RefuseOffer = 'refuseOffer',
  AcceptOffer = 'acceptOffer',
}

/** Shows what the phone is worth by the answers so far. Declining it ends the journey. */
export const quotesStepFlow: StepFlow = async toolkit => {
  const { input, strings } = toolkit
  const { id, type, affiliation } = input.step
  log('start quotes step')
  strings(input.store.strings)
  const conclude = (passed: boolean, exitCode?: FlowExitCode, data?: StepData): EligibilityStepResult => ({
    id,
    type,
    affiliation,
    passed,
    exitCode,
    data,
  })
  // A failed call says nothing about the phone: the customer may try again, or leave.
  const found = await createServiceCalls(toolkit)(() => findOffer(toolkit)).catch(() => undefined)
  if (!found) return conclude(false, FlowExitCode.Close)
  if (!found.offer) return conclude(false)
  if (!(await showQuotes(toolkit, found.offer))) return conclude(true, FlowExitCode.Close)
  return conclude(true, undefined, { acceptedPrices: found.offer.pricesByRedemptionType })
}

/** What the trade-in service pays, if anything. Fails where the service can't be asked. */
async function findOffer({ action, input, signal }: StepToolkit): Promise<{ offer?: QuotedOffer }> {
  const { data, deviceInfo, eligibilityLogger: logger, step } = input
  const { results } = data
  const { stepsToInclude = [], referencePoolName } = step
  if (!deviceInfo) return {}
  // Whoever has left meanwhile gets no offer, nor its code.
  const client = await action(findTradeinApiClient({ deviceInfo, logger, signal }))
  if (!client) return {}
  const included = results.filter(result => stepsToInclude.includes(result.id))
  const code = referenceCodeOf(results)
  const answer = await client.getFinalOffer(included, referencePoolName, undefined, code)
  if (!answer) throw new Error('SERVER_ERROR')
  const { finalOffer, referenceCode } = answer
  const isPaidFor = finalOffer?.pricesByRedemptionType?.some(price => amountOf(price) !== undefined)
  return isPaidFor ? { offer: { ...finalOffer, referenceCode } } : {}
}

async function showQuotes(toolkit: StepToolkit, offer: QuotedOffer): Promise<boolean> {
  const { action, input, tx, view, views } = toolkit
  const { step, store, device, deviceInfo, eligibilityLogger, noFramework } = input
  const { copyHighestOffer, actions = [], declinePrompt } = step
  const service = createQuoteService(device, toolkit, {}, eligibilityLogger, undefined, noFramework)
  const { quoteStrings } = store.summary
  const prompt = (name: string) => {
    const config: PromptConfig | undefined = store.prompts?.[name]
    return config && buildPromptInput(config, tx)
  }
  const page = view(0, views.Quotes, {
    quotes: copyHighestOffer
      ? []
      : service
          .summaryQuotes(deviceInfo?.model ?? '', offer, quoteStrings)
          .map(({ value, title, description }) => ({ value, title, description })),
    quotesHeader: { title: tx('summary_quotes_title'), description: tx('summary_quotes_description') },
    quotesExplainedCaption: tx('summary_redemption_option_explanation'),
    quotesExplainedPrompt: prompt('redemptionOptionExplanation'),
    partialQuotesPrompt: prompt('partialQuotesObjective'),
    quotesReferenceCode: copyHighestOffer
      ? {
          code: String(offer.pricesByRedemptionType?.[0]?.price ?? ''),
          codeBeforeValue: copyHighestOffer.textBefore,
          codeAfterValue: copyHighestOffer.textAfter,
          title: tx('summary_reference_code_instructions_title'),
          description: tx('summary_reference_code_instructions_body'),
          expiration: '',
          copyButton: {
            caption: tx('summary_reference_code_copy_button_label'),
            variant: 'contained',
            color: 'primary',
          },
        }
      : offer.referenceCode
        ? {
            code: offer.referenceCode,
            title: tx('summary_reference_code_title'),
            description: tx('summary_reference_code_description'),
            expiration: service.timeLeft(offer.expiry),
            codeAfterValue: '',
          }
        : undefined,
    actions: actions.map(each => ({ ...each, caption: tx(each.caption) })),
  })
  let isAccepted = true
  page.on('openLink', address => openAddress(device, address))
  page.on('continue', () => {
    eligibilityLogger.tradeInOfferButtonStatus(TradeinOfferAction.AcceptOffer)
    page.remove()
  })
  page.on(
    'decline',
    onPress(toolkit, async () => {
      eligibilityLogger.tradeInOfferButtonStatus(TradeinOfferAction.RefuseOffer)
      if (declinePrompt && (await showPromptConfig(declinePrompt, toolkit)) !== 'abort') return
      isAccepted = false
      page.remove()
    }),
  )
  await action(page)
  page.remove()
  return isAccepted
}
