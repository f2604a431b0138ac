import type { FlowToolkit } from '#engine'
import {
  createPreloaderHelper,
  loadDomainConfiguration,
  loadErrorHandling,
  loadIfThere,
  type PromptConfig,
  showPromptConfig,
  UnsureMessageTextKey,
} from '../../toolkit/index.ts'
import { type WebSharePromptType, webShareDocument } from './web-share-document.ts'

/** What a prompt tells of a message of which nobody knows whether it was sent. */
export const unsure = { title: UnsureMessageTextKey.Title, description: UnsureMessageTextKey.Description }

/**
 * Loads what there is to ask and to say. The customer sees that something goes on, unless they read something else meanwhile: then
 * the message is sent also where nothing is configured to be said.
 */
export async function openWebShare(
  toolkit: Pick<FlowToolkit, 'action' | 'ask' | 'strings' | 'tx' | 'view' | 'views'>,
  isBeside = false,
) {
  const preloader = isBeside ? undefined : createPreloaderHelper(toolkit)
  preloader?.show()
  const load = isBeside ? loadIfThere : loadDomainConfiguration
  const [{ strings, prompts }, errorHandling] = await toolkit.action(
    Promise.all([load(webShareDocument), loadErrorHandling()]),
  )
  toolkit.strings(strings)
  toolkit.strings(errorHandling.strings ?? {})
  preloader?.remove()
  const find = (type: WebSharePromptType): PromptConfig | undefined => prompts.find(prompt => prompt.type === type)
  return {
    find,
    /** Shows the prompt, with these words in place of its own, and answers the option that was chosen. */
    async show(
      type: WebSharePromptType,
      words?: Pick<PromptConfig, 'title' | 'description'>,
    ): Promise<string | undefined> {
      const prompt = find(type)
      return prompt && showPromptConfig({ ...prompt, ...words }, toolkit)
    },
    async whileSending<Answer>(send: () => Promise<Answer>): Promise<Answer> {
      preloader?.show()
      const answer = await toolkit.action(send())
      preloader?.remove()
      return answer
    },
  }
}
