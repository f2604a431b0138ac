import type { Sent } from '#contracts'
import type { TextInput, TextInputPromptView } from '#contracts/prompts'
import type { FlowToolkit, Translate } from '#engine'
import type { PromptConfig } from '../documents/document-parts.ts'
import { buildPromptInput } from './prompts.ts'
import { Slot } from './slots.ts'

/** What a journey says about the value, over what the prompt configures: how it is checked, what stands there at first. */
export type AskedValue = Partial<Sent<TextInput>>

/**
 * What the view draws of a configured question for one value. For a question that stays open while the value is tried, give it to
 * the view with `keepShowing`; `askForText` does for the others.
 */
export function textPromptInput(
  prompt: PromptConfig,
  tx: Translate,
  { strings, ...value }: AskedValue = {},
  values?: object,
): Sent<TextInputPromptView['input']> {
  const { id, type, confirmationTitle, useSecondaryBody, validationOptions, input, inputField = {} } = prompt
  const { strings: captions = {}, icon, inputType, variant = 'standard', required = true } = inputField
  const texts = Object.entries(captions).map(([name, caption = '']) => [name, tx(caption)])
  return {
    ...buildPromptInput(prompt, tx, values),
    confirmationTitle: confirmationTitle && tx(confirmationTitle),
    useSecondaryBody,
    textInput: {
      id: id ?? type,
      autoFocus: inputField.autoFocus ?? input?.autoFocus ?? true,
      disabled: false,
      error: false,
      required,
      icon,
      variant,
      inputType,
      validationOptions,
      ...value,
      strings: { ...Object.fromEntries(texts), ...strings },
    },
  }
}

/** Asks for one value and answers it as text: an empty one when the customer skipped the question. */
export async function askForText(
  prompt: PromptConfig,
  { ask, views, tx }: Pick<FlowToolkit, 'ask' | 'views' | 'tx'>,
  value?: AskedValue,
  values?: object,
): Promise<string | undefined> {
  const answer = await ask(Slot.Question, views.TextInputPrompt, textPromptInput(prompt, tx, value, values))
  return answer?.value === undefined || answer.value === null ? undefined : String(answer.value)
}

/** Asks for one value with a prompt that the document names; nothing where it has none. */
export async function showTextInputPrompt(
  { prompts }: { prompts?: Record<string, PromptConfig> | undefined },
  name: string,
  toolkit: Pick<FlowToolkit, 'ask' | 'views' | 'tx'>,
  value?: AskedValue,
  values?: object,
): Promise<string | undefined> {
  const prompt = prompts?.[name]
  return prompt && askForText(prompt, toolkit, value, values)
}
