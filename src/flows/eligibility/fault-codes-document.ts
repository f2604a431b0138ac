import { array, type GenericSchema, lazy, object, optional, string, union } from 'valibot'
import { documentContract } from '#shared'

/** The result of a test or an answer, by its id, or a group of them: all of `AND`, or one of `OR`. */
export type FaultCodeCondition = string | { AND?: FaultCodeCondition[]; OR?: FaultCodeCondition[] }

const condition: GenericSchema<unknown, FaultCodeCondition> = union([
  string(),
  object({
    AND: optional(array(lazy(() => condition))),
    OR: optional(array(lazy(() => condition))),
  }),
]) as GenericSchema<unknown, FaultCodeCondition>

/** The codes by which repair shops know what is wrong with a phone, with the findings that stand for each. */
export const faultCodesDocument = documentContract(
  'faultCodes',
  object({ faultCodes: array(object({ code: string(), conditions: array(condition) })) }),
)
