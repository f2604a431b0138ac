import type { ViewHandle } from '#engine'
import { whenAborted } from '#shared'
import { buildPromptInput, Slot } from '../../toolkit/index.ts'
import type { RetailPromptKey } from '../retail-document.ts'
import type { StoreHome } from './store-home.ts'

interface Question {
  values?: object | undefined
  /** Takes the question back. */
  signal?: AbortSignal
}

/** Asks a configured question in a tab, or over all of them. Nothing comes where it is not configured, or was taken back. */
export async function askInStore(
  { toolkit, promptOf, document }: Pick<StoreHome, 'toolkit' | 'promptOf' | 'document'>,
  key: RetailPromptKey,
  place?: ViewHandle,
  { values, signal }: Question = {},
): Promise<string | undefined> {
  const prompt = promptOf.call({ document } as StoreHome, key)
  if (!prompt) return undefined
  const { view, views, tx } = toolkit
  const input = { ...buildPromptInput(prompt, tx, values), title: tx(prompt.title ?? '', values) }
  const question = view(Slot.Question, views.Prompt, input, place)
  const forget = signal && whenAborted(signal, question.remove)
  const answer = await question
  forget?.()
  question.remove()
  return answer?.optionSelected
}
