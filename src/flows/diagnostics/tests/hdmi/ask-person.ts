import { InputType } from '#shared'
import { buildPromptInput, Slot } from '../../../toolkit/index.ts'
import type { TestData } from '../../diagnostics-document.ts'
import type { CancellationEmitter, TestContext } from '../test-type-handlers.ts'

/** Asks whoever is there what they see or hear. The values fill the question. Nothing comes of it once the test is cancelled. */
export type AskPerson = (values?: object) => Promise<string | undefined>

/** Ends when the test is cancelled. */
export function cancelled(cancellation: CancellationEmitter | undefined): Promise<undefined> {
  return new Promise(resolve => void cancellation?.cancel(() => resolve(undefined)))
}

/** Has the answer typed in. */
export function asksForText({ toolkit, cancellationEmitter }: TestContext): AskPerson {
  const { tx, view, views } = toolkit
  return async () => {
    const prompt = view(Slot.Question, views.TextInputPrompt, {
      title: tx('text_input_test_prompt_title'),
      options: [{ id: 'enterStore', caption: tx('text_input_test_prompt_action_button') }],
      textInput: {
        id: 'enterStoreInput',
        autoFocus: false,
        disabled: false,
        error: false,
        required: true,
        variant: 'standard',
        inputType: InputType.Text,
        strings: {
          label: tx('text_input_test_prompt_label'),
          placeholder: tx('text_input_test_prompt_placeholder'),
        },
      },
    })
    const answer = await Promise.race([prompt, cancelled(cancellationEmitter)])
    prompt.remove()
    return answer?.value === undefined ? undefined : String(answer.value)
  }
}

/** Lets them choose an answer, if the test has a question. */
export function asksToChoose({ promptInput }: TestData, { toolkit, cancellationEmitter }: TestContext): AskPerson {
  const { tx, view, views } = toolkit
  return async values => {
    if (!promptInput) return undefined
    const prompt = view(Slot.Question, views.Prompt, buildPromptInput(promptInput, tx, values))
    const answer = await Promise.race([prompt, cancelled(cancellationEmitter)])
    prompt.remove()
    return answer?.optionSelected
  }
}
