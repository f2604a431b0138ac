import { array, type InferOutput, object, optional, string } from 'valibot'
import type { FlowToolkit } from '#engine'
import { documentContract } from '#shared'
import { captions, iconDescriptor, text } from '../documents/document-parts.ts'
import { configurationDomainNames } from '../documents/domain-names.ts'
import { ErrorActionCaptionKey, ErrorPromptTextKey } from './error-texts.ts'

const errorHandling = object({
  /** The ways on that the customer is offered. `type` is what the prompt answers. */
  actions: optional(array(object({ type: string(), caption: string(), level: text }))),
  icon: optional(iconDescriptor),
  strings: optional(captions),
})
export type ErrorPromptConfig = InferOutput<typeof errorHandling>

/** How errors are told to the customer, unless a flow has a way of its own. */
export const errorHandlingDocument = documentContract(configurationDomainNames.errorHandling, errorHandling)

/** Tells the customer of an error and answers the way on that was chosen: a configured one, or "cancel". */
export async function showErrorPrompt(
  { ask, views, tx, strings }: Pick<FlowToolkit, 'ask' | 'views' | 'tx' | 'strings'>,
  { actions = [], icon, strings: texts = {} }: ErrorPromptConfig,
  { errorCode, values, disablePortal }: { errorCode?: string | number; values?: object; disablePortal?: boolean } = {},
): Promise<string> {
  strings(texts)
  const cancel = { type: 'cancel', caption: ErrorActionCaptionKey.ErrorAbort, level: 'primary' }
  const offered = actions.length > 0 ? actions : [cancel]
  const { optionSelected } = await ask(0, views.PromptError, {
    title: tx(ErrorPromptTextKey.Title, values),
    description: tx(ErrorPromptTextKey.Description, values),
    errorCaption: tx(ErrorPromptTextKey.ErrorCodeCaption, values),
    icon,
    options: offered.map(({ type, caption, level }) => ({ id: type, caption: tx(caption), level })),
    errorCode,
    disablePortal,
  })
  return optionSelected
}
