import {
  array,
  boolean,
  enum_,
  type InferOutput,
  object,
  optional,
  pipe,
  record,
  string,
  transform,
  unknown,
} from 'valibot'
import { ActionState, documentContract, HealthcheckViewPart } from '#shared'
import { captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const ids = optional(array(string()))
const yes = optional(boolean(), true)
const no = optional(boolean(), false)

const button = object({
  id: string(),
  level: text,
  caption: text,
  state: optional(enum_(ActionState)),
  variant: optional(enum_({ contained: 'contained', outlined: 'outlined', text: 'text' } as const)),
})

const variant = object({
  id: string(),
  title: text,
  /** No report is offered after the tests. */
  skipEmail: no,
  /** The ways on from the health check. */
  healthcheckButtons: optional(array(button)),
  separateSuggestions: flag,
  finishDiagnosticsOnDone: optional(
    pipe(
      unknown(),
      transform(value => value !== false),
    ),
    true,
  ),
  /** What is left out. */
  options: optional(
    object({
      skipHealthcheck: no,
      skipGSX: yes,
      skipQORDiagnostics: no,
      /** Whether the device panel stays while an issue that the customer chose is looked into. */
      toggleDeviceInfoPanel: yes,
      healthcheckStartView: optional(enum_(HealthcheckViewPart)),
    }),
    {},
  ),
  journeyOverrides: optional(
    object({
      appBarTitle: text,
      hideDeviceInfoPanel: no,
      /** Whose names for makers and models the records have. */
      providerName: text,
      healthcheckVariantId: text,
      autoExecuteTests: flag,
      diagnosticsTests: ids,
      diagnosticsSuggestions: ids,
      diagnosticsCategories: ids,
      diagnosticsSkipSuggestions: flag,
      diagnosticsHideRetestButton: flag,
      diagnosticsShowContinueButton: flag,
      diagnosticsShowFinishButton: flag,
      diagnosticShowBackButtonResultsScreen: yes,
      diagnosticsShowBackButtonRunningTestsScreen: yes,
      diagnosticsStrings: optional(captions),
      flowHooks: optional(unknown()),
      suggestionsOnly: no,
      preDiagnosticsVariantId: text,
      overrideSmartSuggestionsActions: optional(array(object({ id: string() }))),
      showTimeline: no,
      /** Leaves the history out when the customer has left early. */
      skipTimelineOnBackButton: no,
      exactSession: flag,
      hideTimelineBackButton: no,
    }),
    {},
  ),
})
export type TroubleshootVariant = InferOutput<typeof variant>

export const troubleshootDocument = documentContract(
  configurationDomainNames.troubleshoot,
  object({ strings: captions, icons: optional(record(string(), iconDescriptor)), variants: array(variant) }),
)
