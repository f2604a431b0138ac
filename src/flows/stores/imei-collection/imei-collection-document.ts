import { object, optional } from 'valibot'
import { documentContract } from '#shared'
import { captions, configurationDomainNames, prompts } from '../../toolkit/index.ts'

/** What the customer is asked. A question that is missing is left out. */
export const imeiPromptsDocument = documentContract(
  configurationDomainNames.home,
  object({ strings: optional(captions, {}), prompts: optional(prompts, {}) }),
)
