import { object, optional } from 'valibot'
import { documentContract } from '#shared'
import { captions, text } from '../../toolkit/index.ts'

export const iframeDocument = documentContract(
  'flows/iframe',
  object({
    /** Addresses by language, under the keys by which journeys name them. */
    strings: optional(captions, {}),
    defaultLanguage: text,
  }),
)
