import { array, number, object, optional, picklist, record, string } from 'valibot'
import { documentContract } from '#shared'
import { atLeastOne, captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

const day = optional(
  object({
    strings: optional(object({ label: text, placeholder: text }), {}),
    validations: optional(object({ dateFormat: text, helperText: text }), {}),
  }),
  { strings: {}, validations: {} },
)

/** Which facts clerks see of what their store has done. Texts are caption keys. */
export const historyLookupDocument = documentContract(
  configurationDomainNames.historyLookup,
  object({
    strings: optional(captions, {}),
    table: object({
      columns: array(
        object({
          /** The field of the records. */
          id: string(),
          title: text,
          sortable: flag,
          order: optional(number(), 0),
          type: optional(picklist(['text', 'number', 'date', 'combineFields'])),
          combineFields: optional(array(string()), []),
        }),
      ),
      rowsPerPage: optional(atLeastOne, 10),
    }),
    icons: optional(record(string(), iconDescriptor), {}),
    options: optional(object({ tableDateFormat: optional(string(), 'YY/MM/DD') }), { tableDateFormat: 'YY/MM/DD' }),
    tableFilters: optional(
      object({
        relativeDates: optional(array(object({ range: number(), strings: optional(object({ label: text }), {}) })), []),
        dateRange: optional(object({ startDate: day, endDate: day, maxRange: optional(number()) })),
      }),
      { relativeDates: [] },
    ),
  }),
)
