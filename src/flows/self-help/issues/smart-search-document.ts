import { array, number, object, optional, string } from 'valibot'
import { documentContract } from '#shared'
import { captions, iconDescriptor, text } from '../../toolkit/index.ts'

const icon = optional(iconDescriptor)

/** The search for an issue, and the ways on beside it. */
export const smartSearchDocument = documentContract(
  'flows/smartSearch',
  object({
    strings: captions,
    icons: optional(object({ searchIcon: icon, noResultIcon: icon, clearIcon: icon }), {}),
    actions: optional(array(object({ id: string(), caption: string(), variant: text })), []),
    options: optional(object({ minChars: optional(number()) }), {}),
  }),
)
