import { array, boolean, type InferOutput, number, object, optional, record, string, union, unknown } from 'valibot'
import { documentContract } from '#shared'
import { manualEntry } from '../../eligibility/steps/step-fields.ts'
import { captions, configurationDomainNames, flag, prompts, text } from '../../toolkit/index.ts'

/** Holds where one of these values was entered, or one that the pattern finds. */
const entryRule = object({
  entryId: string(),
  valuesRelevant: optional(array(unknown()), []),
  regexPattern: text,
})
export type EntryRule = InferOutput<typeof entryRule>

const stepRule = object({ questionId: string(), optionsRelevant: array(boolean()) })
export type StepRule = InferOutput<typeof stepRule>

/** What becomes of a device of which all this holds. */
const resolutionRule = object({
  order: number(),
  grade: text,
  externalGrade: text,
  finalEligibilityStatus: text,
  resolution: text,
  skipReferenceCode: flag,
  initialEligibilityResults: optional(array(stepRule), []),
  secondaryEligibilityResults: optional(array(stepRule), []),
  manualEntryResults: optional(array(entryRule), []),
  troubleshootResults: optional(object({ allTestsPass: boolean() })),
})
export type ResolutionRule = InferOutput<typeof resolutionRule>

/** How a store judges a device that is handed back. What stands by variant stands by its identifier. */
export const deviceEvaluationDocument = documentContract(
  configurationDomainNames.deviceEvaluation,
  object({
    strings: optional(captions, {}),
    prompts: optional(prompts, {}),
    salesInfoManualEntry: optional(record(string(), manualEntry), {}),
    evaluationResolution: record(string(), array(resolutionRule)),
    referenceCodePoolName: text,
    variants: array(
      object({
        id: string(),
        journeyOverrides: optional(
          object({
            manualEntryFailMap: optional(array(entryRule)),
            initialEligibilityVariant: optional(string(), 'initialEligibility'),
            initialEligibilityFailedDecision: optional(
              object({
                ignoreFailedSteps: optional(array(string()), []),
                /** The second check, by the step of the first that failed. */
                failedStepToVariantMap: optional(record(string(), string()), {}),
              }),
              { ignoreFailedSteps: [], failedStepToVariantMap: {} },
            ),
            troubleshootVariant: optional(string(), 'TVT'),
            troubleshootAdditionalHDMIPortVariant: optional(string(), 'AdditionalHDMIPort'),
            /** The second check where a test failed. */
            troubleshootFailedDecision: text,
            /** Tests that don't suit a device without these features, which are named as `DeviceQueryField` names them. */
            removeDiagnosticsByDeviceInfo: optional(record(string(), union([string(), array(string())]))),
            forceDefaultHDMIDevice: flag,
            secondaryEligibilityVariant: optional(string(), 'secondaryEligibility'),
            skipSecondaryEligibility: flag,
            summaryPromptId: optional(string(), 'flowDone'),
            /** An entry that stands in for a new reference code. */
            overrideRefCodByManualEntryId: text,
            showOnHDMIScreen: optional(
              object({
                showSummaryOnHDMIScreen: flag,
                resolution: optional(record(string(), unknown())),
                timeout: optional(number(), 0),
              }),
            ),
          }),
          {},
        ),
      }),
    ),
  }),
)
export type EvaluationOverrides = InferOutput<
  typeof deviceEvaluationDocument.schema
>['variants'][number]['journeyOverrides']
