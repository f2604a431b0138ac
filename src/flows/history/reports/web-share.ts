import type { FlowToolkit } from '#engine'
import {
  createPreloaderHelper,
  loadDomainConfiguration,
  loadErrorHandling,
  type PromptConfig,
  showPromptConfig,
} from '../../toolkit/index.ts'
import { type WebSharePromptType, webShareDocument } from './web-share-document.ts'

/** Loads what there is to ask and to say, while the customer sees that something goes on. */
export async function openWebShare(toolkit: Pick<FlowToolkit, 'action' | 'ask' | 'strings' | 'tx' | 'view' | 'views'>) {
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  const [{ strings, prompts }, errorHandling] = await toolkit.action(
    Promise.all([loadDomainConfiguration(webShareDocument), loadErrorHandling()]),
  )
  toolkit.strings(strings)
  toolkit.strings(errorHandling.strings ?? {})
  preloader.remove()
  const find = (type: WebSharePromptType): PromptConfig | undefined => prompts.find(prompt => prompt.type === type)
  return {
    find,
    /** Shows the prompt and answers the option that was chosen. `description` takes the place of its own. */
    async show(type: WebSharePromptType, description?: string): Promise<string | undefined> {
      const prompt = find(type)
      return prompt && showPromptConfig({ ...prompt, description: description ?? prompt.description }, toolkit)
    },
    async whileSending<Answer>(send: () => Promise<Answer>): Promise<Answer> {
      preloader.show()
      const answer = await toolkit.action(send())
      preloader.remove()
      return answer
    },
  }
}
