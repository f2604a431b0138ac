import type { TranslateableString } from '#contracts'
import type { ContextLogger, Device } from '#device'
import type { FlowProcedure, FlowToolkit, LanguageTables } from '#engine'
import { EligibilityStepName, InputType, EligibilityStringKey as Key, PassFailText, ValidationType } from '#shared'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import type { EligibilityDecision } from '../eligibility-decision.ts'
import { givenPhoneNumber } from '../steps/earlier-findings.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import type { StepFlowInput } from '../steps/step-flow.ts'
import type { ReportedValidation } from './validation-reporter.ts'

/** What a validation asks the customer, and what it needs to know besides. Texts are caption keys. */
export interface ValidationViewInput extends Partial<EligibilityStepConfig> {
  id: string
  validationFunction: ValidationType
  optionCaption: string
  /** Lets the customer skip. */
  skipOptionCaption?: string | undefined
  /** What is asked of the customer once they were wrong. */
  failure: { description?: string | undefined }
  /** Why the value that stands there can't be taken. */
  errorLabel?: TranslateableString | undefined
  inputType?: InputType | undefined
  defaultValue?: string | undefined
  /** Tells the host app. */
  externalEvent: FlowToolkit['externalEvent']
}

/** What a validation is given: its step's configuration, and what is known already. */
export interface ValidationFlowInput extends Partial<EligibilityStepConfig> {
  id: string
  device: Device
  logger: ContextLogger
  /** The value, where the phone keeps it. */
  localValue?: string | undefined
  imei?: string | undefined
  /** What the customer typed for the IMEI when they were here before. */
  typedImei?: string | undefined
  decision?: EligibilityDecision | undefined
  /** Registers the journey's captions and answers what there is to ask. */
  inputParser(strings: (tables: LanguageTables) => void): ValidationViewInput
}

/** Checks one fact about the phone or the customer. */
export type ValidationFlow<Result = unknown> = FlowProcedure<
  ValidationFlowInput,
  Result,
  ShellEvents,
  JourneyNotifications
>

export type ValidationToolkit = FlowToolkit<ValidationFlowInput, ShellEvents, JourneyNotifications>

/** What each kind of validation asks for. All others are plain texts. */
const inputTypes: Partial<Record<ValidationType, InputType>> = {
  [ValidationType.Email]: InputType.Email,
  [ValidationType.IMEI]: InputType.Telephone,
  [ValidationType.MSISDN]: InputType.Telephone,
  [ValidationType.PIN6]: InputType.Telephone,
  [ValidationType.Transaction]: InputType.None,
  [ValidationType.Timeline]: InputType.None,
}

/** What the steps of a validation ask, by their configuration and by what the check knows already. */
export function buildValidationViewInput(
  { step, data }: Pick<StepFlowInput, 'step' | 'data'>,
  externalEvent: FlowToolkit['externalEvent'],
): ValidationViewInput {
  const { id, validationType = ValidationType.Text, extraData, allowSkip } = step
  const known: Partial<Record<ValidationType, string | undefined>> = {
    [ValidationType.IMEI]: extraData.imei ?? '',
    [ValidationType.MSISDN]: extraData.msisdn,
  }
  const codeGoesTo = id === EligibilityStepName.OtapValidation ? givenPhoneNumber(data.results) : undefined
  return {
    ...step,
    msisdn: codeGoesTo || step.msisdn,
    optionCaption: step.continueButtonCaption ?? Key.ValidationContinueButton,
    skipOptionCaption: allowSkip ? (step.skipButtonCaption ?? Key.ValidationSkipButton) : undefined,
    validationFunction: validationType,
    failure: { description: step.failure?.description },
    inputType: inputTypes[validationType] ?? InputType.Text,
    defaultValue: known[validationType],
    externalEvent,
  }
}

/** The value as the customer types it; empty when they skip, which `hasSkipped` tells. Presses on links of the texts answer with their ids. */
export async function askForValue(
  { action, tx, view, views }: Pick<FlowToolkit, 'action' | 'tx' | 'view' | 'views'>,
  asked: ValidationViewInput,
  onLink?: (id: string) => unknown,
): Promise<string> {
  const { id, title = '', description = '', body, optionCaption, skipOptionCaption, validationFunction } = asked
  const isRefused = description !== '' && description === asked.failure.description
  const prompt = view(0, views.TextInputPrompt, {
    title: tx(title),
    ...(isRefused ? { errorLabel: tx(description) } : { description: tx(description) }),
    body: tx(typeof body === 'string' ? body : ''),
    useSecondaryBody: asked.useSecondaryBody,
    icon: asked.icon,
    options: [
      { id: 'continue', caption: tx(optionCaption), level: 'primary' },
      ...(skipOptionCaption ? [{ id: 'skip', caption: tx(skipOptionCaption), level: 'alternative' }] : []),
    ],
    activateSkipButton: true,
    textInput: {
      id,
      validationFunction,
      validationOptions: asked.validationOptions ?? {},
      inputType: asked.inputType,
      autoFocus: !asked.disableAutofocus,
      required: true,
      variant: 'outlined',
      error: asked.errorLabel !== undefined,
      strings: {
        label: tx(asked.textFieldLabel ?? ''),
        helperText: asked.errorLabel ?? tx(''),
        defaultValue: asked.defaultValue ?? '',
      },
    },
  })
  if (onLink) prompt.on('onBodyClickEvent', onLink)
  // The page stays while the value is looked up.
  const { value = '' } = (await action(prompt)) ?? {}
  return String(value ?? '')
}

export function hasSkipped({ skipOptionCaption }: ValidationViewInput, value: string): boolean {
  return skipOptionCaption !== undefined && value === ''
}

/** The validation as records name it. */
export function reported({ id, reportingName, validationFunction }: ValidationViewInput, value?: string) {
  return { id, reportingName, type: validationFunction, value } satisfies ReportedValidation
}

/** Tells the host app how a validation ended. */
export function tellDone(asked: ValidationViewInput, value: string, passed = true): void {
  const action = passed ? PassFailText.Pass : PassFailText.Fail
  asked.externalEvent('eligibilityStepDone', { ...reported(asked, value), action })
}
