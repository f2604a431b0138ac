import type { Sent } from '#contracts'
import type { ElementDescriptor, ScannableCodes } from '#contracts/trade-in'
import type { Translate } from '#engine'
import { createTemplateScope, EligibilityResult, EligibilityStepName, inOrder } from '#shared'
import type { EligibilityStepConfig } from '../../../eligibility/steps/step-document.ts'
import type { RecordedCheck } from '../../../eligibility/summary/recorded-check.ts'
import { wayOn } from '../../way-on.ts'
import type {
  ResultsViewConfig,
  ScannableViewConfig,
  SummaryOverride,
  SummarySection,
  TradeinDocument,
} from '../tradein-document.ts'
import { TradeinTextKey as Key, TradeinPromptId, TradeinSummaryAction } from '../tradein-words.ts'
import { isStepSubjective, type SummaryVerdict } from './judge-sale.ts'
import { checkedIdentifiers, finalOfferOf, recordedResults } from './recorded-sale.ts'
import {
  type OfferedPhone,
  promptOf,
  type SummaryContext,
  type SummaryInput,
  type TradeinSummaryRequest,
  textsOf,
} from './summary-context.ts'
import { offersOf, phoneScope } from './summary-offers.ts'

/** The summary as the view draws it. */
export function summaryViewInput(
  context: SummaryContext,
  request: TradeinSummaryRequest,
  verdict: SummaryVerdict,
  recorded: RecordedCheck | undefined,
): SummaryInput {
  const { document, tx, phone } = context
  const { summary, icons } = document
  const { skipTradeinAPI, finalPrice = [], summaryOverride, isUnwanted } = request
  const { state, passed, decidingStep, offer } = verdict
  const text = textsOf(tx)
  const isEligible = state === EligibilityResult.Eligible
  const isListed = decidingStep?.id === EligibilityStepName.ImeiValidation
  const hasRunOut = recorded && finalOfferOf(recorded.session) && !decidingStep?.isForbidding
  const scope = createTemplateScope({ finalPrice })
  const reason = text.of(
    isUnwanted ? document.prompts[TradeinPromptId.NoDeviceCode]?.description : decidingStep?.failure?.description,
  )
  const section = sectionOf(summary, summaryOverride, isEligible)
  const details = inOrder(section.additionalDetails)
  const actions = section.buttons ? actionsOf(section, tx, isUnwanted) : usualActions(section, tx, isListed)

  const failedMessage = () => {
    const isPlain = !offer && !skipTradeinAPI && !isListed
    const title = isListed && text.exists(Key.SummaryFailedBlacklistTitle) ? Key.SummaryFailedBlacklistTitle : undefined
    const canRetry = skipTradeinAPI && !isListed && decidingStep?.id !== EligibilityStepName.TradeinValidation
    return {
      message: tx(isPlain ? Key.SummaryFailedNoOfferTitle : (title ?? Key.SummaryFailedTitle)),
      reason: isPlain ? tx(hasRunOut ? Key.SummaryOfferRunOut : Key.SummaryFailedNoOfferReason, { reason }) : reason,
      retryButtonCaption: canRetry ? tx(Key.SummaryFailedRetryButtonCaption) : undefined,
    }
  }
  const successMessage = () => ({
    title: tx(passed ? Key.SummarySuccessTitle : Key.SummarySuccessFindOutMoreTitle),
    icon: passed ? icons.summarySuccess : undefined,
    buttonCaption: passed ? undefined : tx(Key.SummaryFindOutMoreButtonCaption),
    description: passed ? tx(Key.SummarySuccessDescription, scope) : reason,
    backgroundImage: '',
  })

  const blacklistDetails = [
    {
      title: tx(Key.SummaryAdditionalDetailsBlackListedTitle),
      body: tx(Key.SummaryAdditionalDetailsBlackListedDescription),
    },
  ]
  return {
    ...sharedInput(context),
    state,
    eligibilityMessage: isEligible ? successMessage() : failedMessage(),
    ...(isEligible && recorded && offersOf(context, request, verdict, recorded)),
    partialQuotesPrompt:
      isEligible && !passed
        ? promptOf(
            context,
            isStepSubjective(decidingStep)
              ? TradeinPromptId.PartialQuotesSubjective
              : TradeinPromptId.PartialQuotesObjective,
          )
        : undefined,
    quotesHideButton: section.hideQuotesButton,
    eligibilityResults: recorded && resultsPanel(context, summary.resultsView, recorded, request.steps),
    additionalContent: {
      title:
        !recorded && isEligible && details.length > 0
          ? tx(Key.SummaryAdditionalInfoTitle)
          : section.title && tx(section.title),
      icon: isEligible ? icons.summarySuccessAdditionalInfo : undefined,
      actions: actions.length > 0 ? actions : [wayOn('continue', tx)],
      steps: isListed
        ? blacklistDetails
        : details.map(({ title, body }) => ({ title: text.of(title, scope), body: text.of(body, scope) })),
      elements: section.elements?.map(element => translateElement(element, tx)),
    },
    scannableView: getScannableView(tx, phone, recorded?.session, summary.scannableView, request.offerSKU),
    bonusPerOffer: bonusOf(context, request.bonusPerOfferValue),
  }
}

/** The summary of a phone that another company buys: its code is all there is to tell. */
export function partnerSummaryInput(context: SummaryContext, partnerRef: string): SummaryInput {
  const { document, tx } = context
  return {
    ...sharedInput(context),
    state: EligibilityResult.Eligible,
    eligibilityMessage: { title: '', description: '', backgroundImage: '' },
    quotesHeader: { title: ' ', description: tx(Key.SummaryQuotesDescription, phoneScope(context)) },
    quotesReferenceCode: {
      code: partnerRef,
      title: tx(Key.SummaryReferenceCodeTitle),
      description: tx(Key.SummaryReferenceCodeDescription),
    },
    additionalContent: { actions: actionsOf(document.summary.success, tx), steps: [] },
  }
}

function sharedInput({ document: { summary }, promotion, tx }: SummaryContext) {
  const { showMarketingPromotionOnActionIds: ids = [], toggleQuotesButton: toggle } = summary
  const text = textsOf(tx)
  return {
    promotionData: promotion ? { promotion, showMarketingPromotionOnActionIds: ids } : null,
    strings: { currency: text.exists(Key.Currency) ? tx(Key.Currency) : '' },
    useVoucherLayout: summary.useVoucherLayout,
    useAlternateQuoteSummaryStructure: summary.useAlternateQuoteSummaryStructure,
    showQuotesHeadlinesOnly: summary.showQuotesHeadlinesOnly,
    toggleQuotesButton: toggle && {
      showMoreCaption: text.of(toggle.showMoreCaption),
      showLessCaption: text.of(toggle.showLessCaption),
    },
  }
}

export function sectionOf(
  summary: TradeinDocument['summary'],
  override: SummaryOverride | undefined,
  isEligible: boolean,
): SummarySection {
  return isEligible ? (override?.success ?? summary.success) : (override?.fail ?? summary.fail)
}

/** Another look at a phone that nobody wants would find the same. */
function actionsOf({ buttons = [] }: SummarySection, tx: Translate, isUnwanted = false) {
  return buttons
    .filter(({ id }) => !isUnwanted || id !== TradeinSummaryAction.Retry)
    .map(({ id, caption, variant }) => ({
      id,
      variant,
      state: 'enabled',
      type: 'primary',
      strings: { caption: caption && tx(caption) },
    }))
}

function usualActions({ buttonCaptions: { primary, secondary } }: SummarySection, tx: Translate, isListed: boolean) {
  const caption = isListed ? Key.SummaryAdditionalDetailsBlackListedButtonCaption : primary
  return [
    { id: 'continue', state: 'enabled', type: 'primary', strings: { caption: caption && tx(caption) } },
    { id: 'close', state: 'enabled', strings: { caption: secondary && tx(secondary) } },
  ].filter(({ strings }) => strings.caption)
}

function bonusOf({ document, isIos, tx }: SummaryContext, value: unknown) {
  const bonus = document.summary.bonusPerOfferValue
  if (!bonus || !value) return undefined
  return { ...bonus, body: tx(bonusCaption(tx, isIos), { value }) }
}

/** Owners of an iPhone may read words of their own. */
export function bonusCaption(tx: Translate, isIos: boolean): string {
  return isIos && textsOf(tx).exists(Key.OfferBonusCaptionIos) ? Key.OfferBonusCaptionIos : Key.OfferBonusCaption
}

/** How the phone did in each step that is listed, in words. */
function resultsPanel(
  { document: { icons }, tx }: Pick<SummaryContext, 'document' | 'tx'>,
  config: ResultsViewConfig | undefined,
  recorded: RecordedCheck,
  steps: readonly EligibilityStepConfig[],
) {
  if (!config) return undefined
  const text = textsOf(tx)
  const rows = recordedResults(recorded, steps).flatMap(({ stepId, type, result, hasRemark }) => {
    const entry = config.resultsList.find(each => each.stepId === stepId)
    if (!entry) return []
    const { pass, fail, passedWithRejects } = entry.resultCaption
    const caption = result === 'pass' ? (hasRemark && passedWithRejects) || pass : fail
    return [{ name: text.of(entry.caption), type, caption: text.of(caption), result }]
  })
  return {
    title: text.of(config.title),
    description: text.of(config.description),
    icons: { pass: icons.resultSuccess, fail: icons.resultFail, skip: icons.resultSkip },
    steps: rows,
  }
}

/** Codes for a store's scanner. Those of which nothing is known are left out. */
export function getScannableView(
  tx: Translate,
  phone: Pick<OfferedPhone, 'imei' | 'serialNumber'>,
  session: RecordedCheck['session'] | undefined,
  config: ScannableViewConfig | undefined,
  offerSku = '',
): Sent<ScannableCodes> | undefined {
  if (!config) return undefined
  const text = textsOf(tx)
  const checked = checkedIdentifiers(session)
  const known: Record<string, string | undefined> = {
    imei: checked.imei ?? phone.imei,
    serialNumber: checked.serialNumber ?? phone.serialNumber,
    offerSku,
  }
  return {
    title: text.of(config.title),
    description: text.of(config.description),
    showCodesButtonCaption: text.of(config.showCodesButtonCaption),
    backButtonCaption: text.of(config.backButtonCaption),
    doneButtonCaption: text.of(config.doneButtonCaption),
    scannableCodes: config.scannableCodes.flatMap(({ type = '', value, caption, presentationMethod, showCode }) => {
      const code = value || known[type]
      return code ? [{ code, caption: text.of(caption), presentationMethod, showCode }] : []
    }),
  }
}

const translated = ['label', 'placeholder', 'helperText', 'defaultValue', 'value']

function translateElement(element: ElementDescriptor, tx: Translate): Sent<ElementDescriptor> {
  const { props = {} } = element
  const html = props.dangerouslySetInnerHTML?.__html
  const texts = translated.flatMap(name => (typeof props[name] === 'string' ? [[name, tx(props[name] as string)]] : []))
  return {
    ...element,
    props: {
      ...props,
      ...Object.fromEntries(texts),
      ...(html !== undefined && { dangerouslySetInnerHTML: { __html: tx(html) } }),
    },
  } as Sent<ElementDescriptor>
}
