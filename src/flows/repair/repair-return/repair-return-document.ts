import { array, enum_, type InferOutput, number, object, optional, record, string, union, unknown } from 'valibot'
import { documentContract, InputType } from '#shared'
import { configuredPredicate } from '../../eligibility/configured-predicate.ts'
import { captions, configurationDomainNames, flag, promptConfig, text } from '../../toolkit/index.ts'

/** The variant of a check, by the phone's system. */
const variantBySystem = object({ useVariantForAndroid: string(), useVariantForIos: string() })
export type VariantBySystem = InferOutput<typeof variantBySystem>

const variantByWarranty = object({ inWarranty: text, outOfWarranty: text })

const variantByVerdict = object({
  eligibleInWarranty: text,
  eligibleOutWarranty: text,
  ineligibleInWarranty: text,
  ineligibleOutWarranty: text,
})
export type VariantByVerdict = InferOutput<typeof variantByVerdict>

/** Which ways on the customer is offered after the checks: variants of "flows/shared/redirect". */
const redirectOptions = object({
  useVariantForManualAndroid: text,
  useVariantForManualIos: text,
  useVariantForAndroidInWarranty: text,
  useVariantForAndroidOutWarranty: text,
  useVariantForIosInWarranty: text,
  useVariantForIosOutOfWarranty: text,
  useVariantByMake: optional(record(string(), variantByWarranty)),
  /** Leaves the choice to the document's `warrantyMapping`. */
  useVariantByExtendedWarranty: flag,
})
export type RedirectOptions = InferOutput<typeof redirectOptions>

const imeiOptions = object({
  enabled: flag,
  step: optional(
    object({
      id: text,
      title: text,
      description: text,
      textFieldLabel: text,
      optionCaption: text,
      failure: optional(object({ description: text })),
      bodyAndroid: text,
      bodyIos: text,
    }),
    {},
  ),
  inputType: optional(enum_(InputType)),
  /** Only a phone that is not being repaired already will do. */
  validateNoOpenTickets: flag,
  validateNoOpenTicketsDaysBack: optional(number(), 30),
})
export type ImeiOptions = InferOutput<typeof imeiOptions>

const journeyOverrides = object({
  initialEligibilityOptions: variantBySystem,
  secondaryEligibilityOptions: variantBySystem,
  troubleshootVariant: optional(union([string(), variantByVerdict])),
  decisionPointPredicates: optional(
    object({
      isInWarranty: configuredPredicate,
      repairReturnEligibility1Exit: configuredPredicate,
      skipDiagnostics: configuredPredicate,
    }),
    {},
  ),
  outWarrantyReasonPredicates: optional(
    array(object({ reasonId: text, reasonText: text, predicate: configuredPredicate })),
    [],
  ),
  inWarrantyDeviceStateByEligibilityResult: optional(flag, false),
  imeiOptions: optional(imeiOptions),
  redirectOptions: optional(redirectOptions),
  useRedirectVariantForMake: flag,
  skipRedirectManualVariantOption: flag,
  endFlowAfterDiagnostics: flag,
  skipJourneyEndLogging: flag,
  skipTimeline: flag,
  deviceTimelineMinimalView: optional(flag, true),
  deviceTimelineVariantId: text,
  showReportOptionsOnDevice: flag,
  /** How the end of the session is to be taken, by channel; "Virtual" is a phone that isn't there. */
  enforceSubSessionState: optional(record(string(), unknown()), {}),
})
export type RepairOverrides = InferOutput<typeof journeyOverrides>

const warrantyPlan = object({
  extendedCoverage: optional(unknown()),
  carrierStatus: optional(unknown()),
  carrierCoverage: optional(unknown()),
  /** Variants by the answer to one question: `{ questionId: { answerId: variantId } }`. */
  cosmeticQuestions: optional(record(string(), record(string(), string())), {}),
})
export type WarrantyMapping = Record<string, InferOutput<typeof warrantyPlan>[]>

/** From what is wrong with a phone to who puts it right, by variant. */
export const repairReturnDocument = documentContract(
  configurationDomainNames.repairReturn,
  object({
    strings: captions,
    variants: array(object({ id: string(), title: text, journeyOverrides })),
    /** What is sent to the customer, by the card that they chose. */
    reportOptions: optional(
      object({
        redirect: optional(
          array(object({ id: string(), action: string(), templateId: text, templateParameters: optional(unknown()) })),
          [],
        ),
      }),
      {},
    ),
    /** By make; "*" stands for all others. */
    warrantyMapping: optional(record(string(), array(warrantyPlan))),
    prompts: optional(object({ missingRedirectVariant: optional(promptConfig) }), {}),
  }),
)
