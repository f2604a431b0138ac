import { array, type InferOutput, object, optional, string } from 'valibot'
import type { FlowToolkit } from '#engine'
import { deepMerge, documentContract, whenAborted } from '#shared'
import { captions, iconDescriptor, text } from '../documents/document-parts.ts'
import { loadDomainConfiguration } from '../documents/domain-configuration.ts'
import { configurationDomainNames } from '../documents/domain-names.ts'
import { ErrorActionCaptionKey, ErrorPromptOption, ErrorPromptTextKey } from './error-texts.ts'
import { Slot } from './slots.ts'

const errorHandling = object({
  /** The ways on that the customer is offered. `type` is what the prompt answers. */
  actions: optional(array(object({ type: string(), caption: string(), level: text }))),
  icon: optional(iconDescriptor),
  strings: optional(captions),
})
export type ErrorPromptConfig = InferOutput<typeof errorHandling>

/** How errors are told to the customer, unless a flow has a way of its own. */
export const errorHandlingDocument = documentContract(configurationDomainNames.errorHandling, errorHandling)

/** An error that can't be put into the configured words is told in these. */
const plainWords = {
  [ErrorPromptTextKey.Title]: 'Something went wrong',
  [ErrorPromptTextKey.Description]: 'Please try again in a moment.',
  [ErrorPromptTextKey.ErrorCodeCaption]: 'Error code',
  [ErrorActionCaptionKey.ErrorRetry]: 'Try again',
  [ErrorActionCaptionKey.ErrorAbort]: 'Cancel',
  [ErrorActionCaptionKey.ErrorClose]: 'Close',
}

/** The one way on from what can't be tried again. */
export const closeAction = {
  type: ErrorPromptOption.Abort,
  caption: ErrorActionCaptionKey.ErrorClose,
  level: 'primary',
}

/** How to tell errors, whatever the document lacks, and though it be missing. */
export async function loadErrorHandling(): Promise<ErrorPromptConfig> {
  const config = await loadDomainConfiguration(errorHandlingDocument).catch((error): ErrorPromptConfig => {
    console.error(error)
    return {}
  })
  return { ...config, strings: deepMerge({ english: { ...plainWords } }, config.strings) }
}

interface ErrorDetails {
  errorCode?: string | number | undefined
  /** The caption key of what the error means, where there is more to say than that something went wrong. */
  description?: string | undefined
  values?: object
  disablePortal?: boolean
  /** Takes the prompt away, as if the customer had cancelled it. */
  signal?: AbortSignal
}

/** Tells the customer of an error and answers the way on that was chosen: a configured one, or "cancel". */
export async function showErrorPrompt(
  { view, views, tx, strings }: Pick<FlowToolkit, 'view' | 'views' | 'tx' | 'strings'>,
  { actions = [], icon, strings: texts = {} }: ErrorPromptConfig,
  { errorCode, description = ErrorPromptTextKey.Description, values, disablePortal, signal }: ErrorDetails = {},
): Promise<string> {
  strings(texts)
  const cancel = { type: 'cancel', caption: ErrorActionCaptionKey.ErrorAbort, level: 'primary' }
  const offered = actions.length > 0 ? actions : [cancel]
  const prompt = view(Slot.Question, views.PromptError, {
    title: tx(ErrorPromptTextKey.Title, values),
    description: tx(description, values),
    errorCaption: tx(ErrorPromptTextKey.ErrorCodeCaption, values),
    icon,
    options: offered.map(({ type, caption, level }) => ({ id: type, caption: tx(caption), level })),
    errorCode,
    disablePortal,
  })
  const forget = signal && whenAborted(signal, prompt.remove)
  const answer = await prompt
  forget?.()
  prompt.remove()
  return answer?.optionSelected ?? cancel.type
}
