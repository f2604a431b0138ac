import { object, optional } from 'valibot'
import { conditionHolds, createTemplateScope, documentContract, packageVersion, readDocument } from '#shared'
import type { JourneyFlow } from '../journey.ts'
import { buildPromptInput, captions, promptConfig, Slot, text, unlessBack } from '../toolkit/index.ts'

/** As configuration writes it; `promptInput` says how. */
interface PromptHookInput {
  prompt?: unknown
  strings?: unknown
  condition?: unknown
}

const promptInput = documentContract(
  'prompt',
  object({
    strings: optional(captions, {}),
    prompt: promptConfig,
    /** On the result of the journey before, such as "data.imei". */
    condition: text,
  }),
)

/**
 * Says something, or asks it, between journeys. The texts may tell what came of the one before, such as "${data.imei}$", and the
 * app's `version`. It gives the id of the answer.
 */
export const promptFlow: JourneyFlow<PromptHookInput, object> = async toolkit => {
  const { ask, input, strings, tx, views } = toolkit
  const { condition, prompt, ...document } = readDocument(promptInput, {
    strings: input.strings,
    prompt: input.prompt,
    condition: input.condition,
  })
  const values = { version: packageVersion, exitCode: undefined, data: undefined, ...input.provider?.main }
  if (!conditionHolds(condition, values)) return {}
  strings(document.strings)
  const shown = { ...buildPromptInput(prompt, tx, createTemplateScope(values)), title: tx(prompt.title ?? '') }
  const answer = await unlessBack(toolkit, ask(Slot.Question, views.Prompt, shown))
  return { data: answer?.optionSelected }
}

const about = {
  title: 'Quillor',
  description: 'Version ${version}$',
  icon: { icon: 'info' },
  options: [{ id: 'ok', caption: 'Close', level: 'primary' }],
}

/** Says which version of the app this is, in its own words or those that are given. */
export const aboutFlow: JourneyFlow<PromptHookInput, object> = toolkit =>
  promptFlow({ ...toolkit, input: { ...toolkit.input, prompt: toolkit.input.prompt ?? about } })
