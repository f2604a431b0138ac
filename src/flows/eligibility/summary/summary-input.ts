import type { Sent, TranslateableString } from '#contracts'
import type { EligibilitySummaryView } from '#contracts/trade-in'
import type { Translate } from '#engine'
import { EligibilityResult, inOrder, EligibilityStringKey as Key, TestResultCode } from '#shared'
import { translateOrEmpty } from '../../toolkit/index.ts'
import { wayOn } from '../../trade-in/way-on.ts'
import type { EligibilityDocument, EligibilityOverrides, SummaryTexts } from '../eligibility-document.ts'
import type { EligibilityStepResult } from '../step-result.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'

/** What the customer has to be told at the end of a check. */
export interface SummaryRequest {
  /** The step that decided, with its result. */
  exitStep: EligibilityStepConfig | undefined
  exitResult: EligibilityStepResult | undefined
  /** Fills the placeholders of the texts. */
  additionalData: { grade?: string | TranslateableString | undefined }
}

/** The summary as the view draws it. */
export function summaryViewInput(
  document: EligibilityDocument,
  overrides: EligibilityOverrides,
  tx: Translate,
  failed: boolean,
  { additionalData: { grade }, ...request }: SummaryRequest,
): Sent<EligibilitySummaryView['input']> {
  const { icons, summary } = document
  const outcome = failed ? 'fail' : 'success'
  const texts: SummaryTexts = { ...summary[outcome], ...overrides.summary?.[outcome] }
  const gradeKey = summary.gradeMap[String(grade)]
  const data = { grade: gradeKey ? tx(gradeKey) : grade }
  const icon = icons[overrides.icons?.[outcome] ?? (failed ? 'summaryFail' : 'summarySuccess')]
  const { additionalDetails = [] } = texts
  const actions = summaryActions(document, texts, tx)
  return {
    state: failed ? EligibilityResult.Ineligible : EligibilityResult.Eligible,
    showResults: overrides.showResults,
    eligibilityMessage: failed
      ? {
          icon,
          message: tx(Key.SummeryFailedTitle),
          ...getFailedMessage(overrides, tx, { ...request, additionalData: data }),
          retryButtonCaption: texts.hideFailRetry ? '' : tx(Key.SummaryFailRetryButtonCaption),
        }
      : { title: tx(Key.SummarySuccessTitle), icon, description: tx(Key.SummaryDescription, data) },
    additionalContent: {
      title: additionalDetails.length > 0 ? tx(Key.SummaryAdditionalInfoTitle, data) : undefined,
      icon: failed ? undefined : icons.summarySuccessAdditionalInfo,
      actions: actions.length > 0 ? actions : [wayOn(failed ? 'close' : 'continue', tx)],
      steps: inOrder(additionalDetails).map(({ title = '', body = '' }) => ({
        title: tx(title, data),
        body: tx(body, data),
      })),
    },
    strings: summaryStrings(tx),
    useBackgroundImage: Boolean(overrides.backgroundImage?.[outcome]),
    promotions: summaryPromotions(document, texts, tx),
    elements: texts.elements?.map(element => {
      const text = element.props?.dangerouslySetInnerHTML?.__html
      return text === undefined
        ? element
        : { ...element, props: { ...element.props, dangerouslySetInnerHTML: { __html: tx(text) } } }
    }) as EligibilitySummaryView['input']['elements'],
  }
}

/** Why the phone is not eligible: the variant's own words, or those of the step that decided. */
function getFailedMessage(
  { summaryFailMessage }: EligibilityOverrides,
  tx: Translate,
  { exitStep, exitResult, additionalData }: SummaryRequest,
) {
  const isSkippedTest = exitResult?.data?.result === TestResultCode.Skipped
  const isLeftOut = isSkippedTest || (exitResult?.skipped && exitStep?.failOnSkip)
  const ownWords = isLeftOut ? exitStep?.skip : undefined
  const texts = summaryFailMessage ?? ownWords ?? exitStep?.failure
  const { description = '', extendedDescription = '' } = texts ?? {}
  return { reason: tx(description, additionalData), extendedMessage: tx(extendedDescription, additionalData) }
}

function summaryActions({ summary }: EligibilityDocument, { actions = [] }: SummaryTexts, tx: Translate) {
  const configured = actions.map(action => (typeof action === 'string' ? summary.actionPresets[action] : action))
  return configured.flatMap(action => {
    if (!action) return []
    const { exitCode, id = '', state = 'enabled', icon, caption = '', level } = action
    return [{ id: exitCode ?? id, state, icon, strings: { caption: tx(caption) }, type: buttonType(level) }]
  })
}

function summaryPromotions(document: EligibilityDocument, { promotions = [] }: SummaryTexts, tx: Translate) {
  return document.promotions
    .filter(({ id }) => promotions.includes(id))
    .map(({ title = '', image, actions }) => ({
      caption: tx(title),
      imageUri: image?.icon,
      actions: actions.map(({ id = '', caption = '', state, level }) => ({
        id,
        strings: { caption: tx(caption) },
        state,
        type: buttonType(level),
      })),
    }))
}

const buttonType = (level: string | undefined) => (level === 'primary' ? 'primary' : 'secondary')

function summaryStrings(tx: Translate) {
  const keys = [
    Key.EligibilitySummaryTestDetailsRecommendationsCaption,
    Key.EligibilitySummaryCustomerReferenceCaption,
    Key.EligibilitySummaryCustomerReferenceDescription,
    Key.EligibilitySummaryDateCaption,
    Key.EligibilitySummaryTitle,
  ]
  return {
    ...Object.fromEntries(keys.map(key => [key, translateOrEmpty(key, tx)])),
    eligibility_summary_retry_button_caption: '',
  }
}
