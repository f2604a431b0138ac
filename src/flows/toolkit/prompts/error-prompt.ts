import { array, type InferOutput, object, optional, string } from 'valibot'
import type { FlowToolkit } from '#engine'
import { deepMerge, documentContract, whenAborted } from '#shared'
import { captions, iconDescriptor, text } from '../documents/document-parts.ts'
import { loadDomainConfiguration } from '../documents/domain-configuration.ts'
import { configurationDomainNames } from '../documents/domain-names.ts'
import { askVisibly } from './ask-again.ts'
import {
  ErrorActionCaptionKey,
  ErrorPromptOption,
  ErrorPromptTextKey,
  FailureTextKey,
  UnsureMessageTextKey,
} from './error-texts.ts'
import { explainFailure } from './explain-failure.ts'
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
  [ErrorPromptTextKey.Description]: "We couldn't finish this step. ${checkConnection}$",
  [ErrorPromptTextKey.ErrorCodeCaption]: 'Error code',
  [FailureTextKey.RefusedTitle]: 'Your phone leaves this to you',
  [FailureTextKey.Refused]: "Your phone didn't let the app do that. You can do it yourself in your phone's settings.",
  [FailureTextKey.CheckConnection]: 'Check your internet connection and try again.',
  [FailureTextKey.LateTitle]: 'This takes longer than usual',
  [FailureTextKey.Late]: 'What you told us is kept. ${checkConnection}$',
  [UnsureMessageTextKey.Title]: "We don't know whether the message was sent",
  [UnsureMessageTextKey.Description]: "It may still arrive within a few minutes. If it doesn't, try again.",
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

/** What a failure means, for a page that tells it itself: the caption, and the values that fill it. */
export async function wordFailure(
  { strings, tx }: Pick<FlowToolkit, 'strings' | 'tx'>,
  caption: string,
  error?: unknown,
): ReturnType<typeof explainFailure> {
  const { strings: words = {} } = await loadErrorHandling()
  strings(words)
  return explainFailure(error, caption, { tx })
}

export interface ErrorDetails {
  error?: unknown
  /** What customers can tell their carrier, where that is not the error's own code. */
  errorCode?: string | number | undefined
  /** The caption key of what is wrong, where it is not that something failed. */
  title?: string | undefined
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
  {
    error,
    errorCode = codeOf(error),
    title = ErrorPromptTextKey.Title,
    description,
    values,
    disablePortal,
    signal,
  }: ErrorDetails = {},
): Promise<string> {
  strings(texts)
  const meaning = await explainFailure(error, description ?? ErrorPromptTextKey.Description, { tx })
  const cancel = { type: 'cancel', caption: ErrorActionCaptionKey.ErrorAbort, level: 'primary' }
  const offered = actions.length > 0 ? actions : [cancel]
  return askVisibly({ title, description: meaning.description }, async () => {
    const prompt = view(Slot.Question, views.PromptError, {
      title: tx(title, values),
      description: tx(meaning.description, { ...values, ...meaning.values }),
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
    return answer?.optionSelected || cancel.type
  })
}

/** A browser's own sentences, as of a missing network, are for developers. */
function codeOf(error: unknown): string | number | undefined {
  const { status, message } = Object(error)
  return status ?? (/^\S+$/.test(message) ? message : undefined)
}
