import { array, type InferOutput, number, object, optional, pipe, string, transform } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, iconType, text } from '../../toolkit/index.ts'

/** The pages that say what to do with the phone. */
export enum GsxPromptName {
  AppleDiagnosticsConnect = 'apple_diagnostics_connect',
  DisconnectionReconnect = 'disconnection_reconnect',
}

const icon = optional(iconDescriptor)

const category = object({
  /** Behind four characters that say whose it is, what the service calls it. */
  id: pipe(
    string(),
    transform(id => id.slice(4)),
  ),
  title: string(),
  description: text,
  icon: string(),
  iconType,
})

const instruction = object({
  /** A `GsxPromptName`. */
  id: string(),
  title: text,
  subtitle: text,
  description: text,
  icon,
  steps: optional(object({ title: text, items: optional(array(object({ caption: string(), icon })), []) }), {
    items: [],
  }),
})

/** The tests that an iPhone's maker runs on it from afar. */
export const gsxDocument = documentContract(
  configurationDomainNames.remoteDiagnosticsGsx,
  object({
    strings: captions,
    dynamicStrings: optional(captions),
    options: optional(
      object({
        skipUserValidation: flag,
        skipImeiBlacklistedTest: flag,
        skipImeiFmipTest: flag,
        /** Runs all tests without asking which. */
        autoSelectAll: flag,
        /** How long the customer is told that the phone comes back, in seconds. */
        timeIntervalToHideInstructionsInSec: optional(number(), 8),
        showSkippedTestResult: flag,
      }),
      { timeIntervalToHideInstructionsInSec: 8 },
    ),
    categories: array(category),
    instructions: optional(array(instruction), []),
    icons: optional(object({ categoryNotPerformed: icon, categoryDoneBad: icon, categoryDoneGood: icon }), {}),
  }),
)

export type GsxDocument = InferOutput<typeof gsxDocument.schema>
export type GsxCategoryConfig = InferOutput<typeof category>
