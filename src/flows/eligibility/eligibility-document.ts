import {
  any,
  array,
  check,
  enum_,
  type GenericSchema,
  type InferOutput,
  number,
  object,
  optional,
  pipe,
  record,
  string,
  transform,
  union,
  unknown,
} from 'valibot'
import type { ElementDescriptor } from '#contracts/trade-in'
import { documentContract, EligibilityResult, guard, guardList, isRecord, warnOnce } from '#shared'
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

/** Stands in place of what the steps say. A text such as "false" must not let every phone pass. */
function goesOnAfterFailure(written: unknown): boolean {
  if (typeof written !== 'boolean') {
    const { eligibility } = configurationDomainNames
    const place = 'variants.journeyOverrides.continueOnFail'
    warnOnce(`The configuration "${eligibility}" has ${JSON.stringify(written)} as ${place}, which counts as false`)
  }
  return written === true
}

/** What says which phones pass by a variant. */
const overridingRules = {
  /** Only the steps with one of these as their `stepId` run. */
  executeStepsIds: optional(array(string())),
  continueOnFail: optional(
    pipe(
      unknown(),
      check(written => written !== null),
      transform(goesOnAfterFailure),
    ),
  ),
  variantPredicates: optional(
    pipe(unknown(), check(isRecord, 'Expected a record'), record(string(), configuredPredicate)),
  ),
  eligibilityPredicate: configuredPredicate,
}

const journeyOverrides = object({
  ...overridingRules,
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
    steps: optional(guardList(step), []),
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
      array(
        guard(
          { id: string(), title: text, variantId: text, journeyOverrides: optional(journeyOverrides, {}) },
          { id: string(), journeyOverrides: optional(object(overridingRules)) },
        ),
      ),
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
