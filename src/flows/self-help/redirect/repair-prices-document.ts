import { array, object, optional, record, string, unknown } from 'valibot'
import { documentContract } from '#shared'
import { configurationDomainNames, iconDescriptor, text } from '../../toolkit/index.ts'

/** The spare parts of this phone, and what each costs. */
export const repairPricesDocument = documentContract(
  configurationDomainNames.repair,
  object({
    parts: optional(array(object({ id: string(), icon: optional(iconDescriptor) })), []),
    prices: optional(record(string(), object({ type: text, value: optional(unknown()) })), {}),
    currency: text,
  }),
)
