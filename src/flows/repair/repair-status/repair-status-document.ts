/*
 * Sets out, as a valibot schema, the configuration on which the repair lookup page runs, and
 * derives the TypeScript type from that same schema. The flow loads a document through this
 * contract, lays out its table from `columns` and `rows`, builds the inputs from `inputFields` and
 * picks one of the `variants` by its id. Strings, icons, input fields and statuses fall back to
 * empty maps, so the flow can read them without checks, while `table` and `variants` have to be
 * given.
 */
import { array, enum_, type InferOutput, number, object, optional, record, string, unknown } from 'valibot'
import { documentContract, HistoryLookupColumn } from '#shared'
import { atLeastOne, captions, configurationDomainNames, flag, iconDescriptor, text } from '../../toolkit/index.ts'

/**
 * Shared by the four inputs. A field given as `{}` comes out with empty `strings`, so its captions
 * can be walked without a check.
 */
const inputField = object({
  strings: optional(record(string(), string()), {}),
  defaultState: text,
  validations: optional(object({ type: text })),
  validationOptions: optional(record(string(), unknown())),
})

/** How clerks look up repairs. */
export const repairStatusDocument = documentContract(
  configurationDomainNames.repairStatus,
  object({
    strings: optional(captions, {}),
    dynamicStrings: optional(captions),
    preloaderStrings: optional(record(string(), string())),
    table: object({
      columns: array(object({ id: string(), title: text, sortable: flag })),
      /** What stands in each column. */
      rows: array(
        object({
          columnId: string(),
          type: enum_(HistoryLookupColumn),
          options: optional(object({ format: text })),
        }),
      ),
      rowsPerPage: optional(atLeastOne, 10),
    }),
    inputFields: optional(
      object({
        ref: optional(inputField),
        store: optional(inputField),
        openCheckbox: optional(inputField),
        closedCheckbox: optional(inputField),
      }),
      {},
    ),
    icons: optional(record(string(), iconDescriptor), {}),
    /** Caption keys: of how the service knows a repair, and of the repair shop's news. */
    statuses: optional(
      object({
        transactionStatus: optional(record(string(), string()), {}),
        notifications: optional(
          record(string(), object({ caption: text, extra: optional(object({ icon: optional(iconDescriptor) })) })),
          {},
        ),
      }),
      { transactionStatus: {}, notifications: {} },
    ),
    variants: array(
      object({
        id: string(),
        journeyOverrides: optional(
          object({
            deviceTimelineVariant: text,
            minimalView: flag,
            useUpperCase: flag,
            /** Stores are numbered in capitals. */
            forceUseUppercase: flag,
            lookupDeviceDaysBefore: optional(number()),
          }),
          {},
        ),
      }),
    ),
  }),
)
/**
 * This is the parsed side of the schema, with defaults filled in: a document may omit
 * `rowsPerPage`, but readers then find 10.
 */
export type RepairStatusDocument = InferOutput<typeof repairStatusDocument.schema>
