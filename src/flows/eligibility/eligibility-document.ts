import {
  any,
  array,
  enum_,
  type GenericSchema,
  type InferOutput,
  number,
  object,
  optional,
  record,
  string,
  union,
  unknown,
} from 'valibot'
import type { ElementDescriptor } from '#contracts/trade-in'
import { documentContract, EligibilityResult, guardList } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, prompts, text } from '../toolkit/index.ts'
import { configuredPredicate } from './configured-predicate.ts'
import { step } from './steps/step-document.ts'

const icon = optional(iconDescriptor)

const actionConfig = object({
  id: text,
  exitCode: text,
  state: text,
  icon,
  caption: text,
  level: text,
})

const summaryTexts = object({
  additionalDetails: optional(array(object({ order: optional(number(), 0), title: text, body: text }))),
  /** Actions, or the names of presets. */
  actions: optional(array(union([string(), actionConfig]))),
  promotions: optional(array(string())),
  elements: optional(array(any() as GenericSchema<unknown, ElementDescriptor>)),
  hideFailRetry: flag,
})
export type SummaryTexts = InferOutput<typeof summaryTexts>

const skipStates = optional(array(enum_(EligibilityResult)))

const journeyOverrides = object({
  /** Only steps of these kinds run. */
  executeStepsIds: optional(array(string())),
  continueOnFail: flag,
  variantPredicates: optional(record(string(), configuredPredicate)),
  stringOverrides: optional(captions),
  fetchDeviceVariants: flag,
  /** What the look-up calls the phone where that is not what the phone calls itself. */
  deviceVariantsIdentifiers: optional(object({ make: text, model: text, capacityGB: optional(number()) })),
  useDefaultColorForSku: flag,
  useDefaultColorForTag: flag,
  eligibilityStepsLength: optional(number()),
  hideProgressBar: flag,
  showBackButtonOnFirstStep: flag,
  decisionPointPredicates: optional(
    object({ eligibilityRunSteps: configuredPredicate, eligibilityGenerateReferenceCode: configuredPredicate }),
  ),
  generateRefBeforeSteps: flag,
  enableGradingApi: flag,
  dummyGrade: text,
  gradingApiQuestionIds: optional(array(string())),
  runResultListFlow: flag,
  resultListVariantId: text,
  enableFaultCodesApi: flag,
  skipSummary: flag,
  eligibilityPredicate: configuredPredicate,
  showResults: flag,
  icons: optional(object({ success: text, fail: text })),
  backgroundImage: optional(object({ success: optional(unknown()), fail: optional(unknown()) })),
  summaryFailMessage: optional(object({ description: text, extendedDescription: text })),
  summary: optional(
    object({
      success: optional(summaryTexts),
      fail: optional(summaryTexts),
      skipSummaryOnEligibilityState: skipStates,
    }),
  ),
  generateAuthorizationCode: optional(object({ authorizationServiceTemplate: text })),
})
export type EligibilityOverrides = InferOutput<typeof journeyOverrides>

/** The steps that find out whether a phone is eligible, and what the customer reads about it. */
export const eligibilityDocument = documentContract(
  configurationDomainNames.eligibility,
  object({
    icons: optional(record(string(), iconDescriptor), {}),
    steps: guardList(step),
    prompts: optional(prompts),
    strings: optional(captions, {}),
    dynamicStrings: optional(captions),
    preloaderStrings: optional(record(string(), string())),
    summary: optional(
      object({
        /** Where it is `true`, no variant can bring the summary back. */
        skipSummary: flag,
        skipSummaryOnEligibilityState: skipStates,
        success: optional(summaryTexts, {}),
        fail: optional(summaryTexts, {}),
        actionPresets: optional(record(string(), actionConfig), {}),
        gradeMap: optional(record(string(), string()), {}),
        quoteStrings: optional(
          array(object({ redemptionOfferType: text, title: text, description: text, currencySymbol: text })),
        ),
      }),
      {},
    ),
    variants: optional(
      array(object({ id: string(), title: text, variantId: text, journeyOverrides: optional(journeyOverrides, {}) })),
      [],
    ),
    promotions: optional(
      array(
        object({
          id: string(),
          title: text,
          image: optional(object({ icon: text })),
          actions: optional(array(actionConfig), []),
        }),
      ),
      [],
    ),
  }),
)

export type EligibilityDocument = InferOutput<typeof eligibilityDocument.schema>
