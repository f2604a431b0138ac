import type { FlowToolkit, Translate } from '#engine'
import { PromptAnswer } from '#shared'
import type { PromptConfig } from '../documents/document-parts.ts'
import { createFlowLogger } from '../reporters/flow-logger.ts'
import { askVisibly } from './ask-again.ts'
import { closeWithBack } from './open-notices.ts'
import { Slot } from './slots.ts'

const log = createFlowLogger('prompts')

/** A configuration document that holds prompts by name. */
interface HoldsPrompts {
  prompts?: Record<string, PromptConfig> | undefined
}

type PromptToolkit = Pick<FlowToolkit, 'view' | 'views' | 'tx'>

/** What the prompt views draw of a configured prompt. Only the description has template values. */
export function buildPromptInput(prompt: PromptConfig, tx: Translate, values?: object) {
  const { title = '', description = '', body = '', checkboxes, options = [] } = prompt
  return {
    title: tx(title),
    description: tx(description, values),
    body: tx(body),
    checkboxes: checkboxes?.map(key => tx(key)),
    options: options.map(({ id, caption = '', level, variant }) => ({ id, caption: tx(caption), level, variant })),
    icon: prompt.icon,
    timeout: prompt.timeout,
    activateSkipButton: prompt.activateSkipButton,
  }
}

/** Options that change nothing. */
const waysBack: (string | undefined)[] = [PromptAnswer.Dismiss, PromptAnswer.No]

interface Asking<Value> {
  /** For the places in the description. */
  values?: object
  /** Work whose end answers the question too, with what it gives. Whichever comes first counts. */
  pending?: Promise<Value>
  slot?: number
}

/**
 * Asks a question and answers the id of the chosen option. Back chooses the one that changes nothing or, unless work is pending,
 * the only one.
 */
export function showPromptConfig<Value = never>(
  config: PromptConfig,
  { view, views, tx }: PromptToolkit,
  { values, pending, slot = Slot.Question }: Asking<Value> = {},
): Promise<string | Value | undefined> {
  const done = pending?.catch(error => {
    log.log(`showPrompt view error: ${JSON.stringify(error)}`)
    return undefined
  })
  return askVisibly(config, async () => {
    const prompt = view(slot, views.Prompt, buildPromptInput(config, tx, values))
    const { options = [] } = config
    const only = options.length === 1 && !pending ? options[0] : undefined
    const wayBack = options.find(({ id }) => waysBack.includes(id)) ?? only
    if (wayBack) closeWithBack(() => prompt.done({ optionSelected: wayBack.id }), prompt)
    const chosen = prompt.then(answer => answer?.optionSelected)
    const outcome = await (done ? Promise.race([chosen, done]) : chosen)
    prompt.remove()
    return outcome
  })
}

/** Asks the question that a document has by this name. One that is configured nowhere answers nothing. */
export async function showPrompt<Value = never>(
  { prompts }: HoldsPrompts,
  name: string,
  toolkit: PromptToolkit,
  { fallback, ...asking }: Asking<Value> & { fallback?: PromptConfig } = {},
): Promise<string | Value | undefined> {
  log.log(`showPrompt promptName ${name} `)
  const config = prompts?.[name] ?? fallback
  log.log(`showPrompt prompt ${JSON.stringify(config)} `)
  return config && showPromptConfig(config, toolkit, asking)
}

/** Covers the screen with a configured prompt while the work goes on, and answers what the work gives. */
export async function showPromptWhile<Value>(
  { prompts }: HoldsPrompts,
  name: string,
  { view, views, tx }: PromptToolkit,
  work: Promise<Value>,
): Promise<Value> {
  const config = prompts?.[name]
  if (!config) return work
  const prompt = view(Slot.Cover, views.PromptFullScreen, buildPromptInput(config, tx))
  try {
    return await work
  } finally {
    prompt.remove()
  }
}

/** Covers the screen with a configured prompt until the operation that it answers is called. */
export function openFullScreenPrompt(
  { prompts }: HoldsPrompts,
  name: string,
  { view, views, tx }: PromptToolkit,
): () => void {
  const config = prompts?.[name]
  if (!config) return () => log.log(`missing prompt - ${name}`)
  return view(Slot.Cover, views.PromptFullScreen, buildPromptInput(config, tx)).remove
}
