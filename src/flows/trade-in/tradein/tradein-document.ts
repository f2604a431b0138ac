import { any, array, type GenericSchema, type InferOutput, number, object, optional, record, string } from 'valibot'
import type { ElementDescriptor } from '#contracts/trade-in'
import { documentContract, guard } from '#shared'
import { configuredPredicate } from '../../eligibility/configured-predicate.ts'
import { journeyHooks } from '../../hooks/hook-document.ts'
import { captions, configurationDomainNames, flag, iconDescriptor, prompts, text } from '../../toolkit/index.ts'
import { restrictionValidation } from '../session-window.ts'

const icon = optional(iconDescriptor)

const button = object({
  id: string(),
  caption: text,
  variant: text,
  /** What a press does, for buttons that don't end the summary, with the settings of that. */
  type: text,
  data: optional(any() as GenericSchema<unknown, object>),
})

/** What the customer reads and can do below the verdict. */
const section = object({
  buttons: optional(array(button)),
  /** The captions of the usual buttons. */
  buttonCaptions: optional(object({ primary: text, secondary: text }), {}),
  title: text,
  additionalDetails: optional(array(object({ order: optional(number(), 0), title: text, body: text })), []),
  elements: optional(array(any() as GenericSchema<unknown, ElementDescriptor>)),
  hideQuotesButton: flag,
  /** Shows the code of the partner who bought the phone in place of the offer's. */
  useExternalReference: flag,
})
export type SummarySection = InferOutput<typeof section>

const summaryOverride = object({
  success: optional(section),
  fail: optional(section),
  hooks: optional(journeyHooks),
})
export type SummaryOverride = InferOutput<typeof summaryOverride>

const scannableView = object({
  title: text,
  description: text,
  showCodesButtonCaption: text,
  backButtonCaption: text,
  doneButtonCaption: text,
  scannableCodes: optional(
    array(
      object({
        /** "imei", "serialNumber" or "offerSku" show what is known of the phone. */
        type: text,
        value: text,
        caption: text,
        presentationMethod: text,
        showCode: flag,
      }),
    ),
    [],
  ),
})
export type ScannableViewConfig = InferOutput<typeof scannableView>

const resultCaption = object({ pass: text, fail: text, passedWithRejects: text })
const resultsView = object({
  title: text,
  description: text,
  resultsList: optional(
    array(object({ stepId: string(), caption: text, resultCaption: optional(resultCaption, {}) })),
    [],
  ),
})
export type ResultsViewConfig = InferOutput<typeof resultsView>

const summary = object({
  /** In seconds: how long the device's history may take to know the offer. */
  timeout: optional(number()),
  success: optional(section, {}),
  fail: optional(section, {}),
  quoteStrings: optional(
    array(object({ redemptionOfferType: text, title: text, description: text, currencySymbol: text })),
  ),
  quoteFourthOption: optional(
    object({
      title: text,
      description: text,
      model: text,
      icon,
      /** The models that it is for; all of them, where it names none. */
      listedDevicesForAnnual: optional(array(string())),
    }),
  ),
  useAlternateQuoteSummaryStructure: flag,
  showQuotesHeadlinesOnly: flag,
  useVoucherLayout: flag,
  /** Buttons that lead to what else the customer has earned. */
  showMarketingPromotionOnActionIds: optional(array(string())),
  scannableView: optional(scannableView),
  toggleQuotesButton: optional(object({ showLessCaption: text, showMoreCaption: text })),
  expiryDateFormat: optional(string(), 'YYYY/MM/DD'),
  resultsView: optional(resultsView),
  bonusPerOfferValue: optional(object({ icon })),
  hooks: optional(journeyHooks),
})

const smsDetails = object({
  templateId: text,
  refCodeParam: text,
  amountParam: text,
  gradeParam: text,
  imeiParam: text,
})
export type SmsDetails = InferOutput<typeof smsDetails>

/** What says which phones are bought by a variant, and how often they can be offered. */
const overridingRules = {
  eligibilityVariant: text,
  virtualDevice: optional(object({ eligibilityVariant: text })),
  restrictionValidation: optional(restrictionValidation),
}

const journeyOverrides = object({
  ...overridingRules,
  /** Where the offer's code comes from. */
  referencePoolName: text,
  /** Checks the phone alone, without an offer. */
  skipTradeinAPI: flag,
  skipSummary: flag,
  skipTimeline: flag,
  providerName: text,
  smsDetails: optional(smsDetails),
  finalPriceApiQuestionIds: optional(array(string())),
  decisionPointPredicates: optional(object({ tradeinGoToSummary: configuredPredicate })),
  summary: optional(summaryOverride),
  allowEligibilityProgressRestore: flag,
  allowEligibilityProgressRestoreOnObjectiveFailure: flag,
  stringOverrides: optional(captions),
  showSummaryAppBar: flag,
  hideSummaryToolbar: flag,
  skipCarrierLock: flag,
  skipHooksOnFail: flag,
  /** Shows the offer that the phone has, in place of making one. */
  runSummaryIfFinalPrice: flag,
  skipAfterHookIfIneligible: flag,
  getLastTradeInOfDevice: flag,
})
export type TradeinOverrides = InferOutput<typeof journeyOverrides>

/** How a phone is sold, and what the customer reads about their offer. */
export const tradeinDocument = documentContract(
  configurationDomainNames.tradeIn,
  object({
    variants: optional(
      array(
        guard(
          { id: string(), journeyOverrides: optional(journeyOverrides, {}) },
          { id: string(), journeyOverrides: optional(object(overridingRules)) },
        ),
      ),
      [],
    ),
    strings: optional(captions, {}),
    dynamicStrings: optional(captions),
    preloaderStrings: optional(record(string(), string())),
    prompts: optional(prompts, {}),
    icons: optional(record(string(), iconDescriptor), {}),
    summary: optional(summary, {}),
  }),
)
export type TradeinDocument = InferOutput<typeof tradeinDocument.schema>
