import { any, check, type GenericSchema, optional, pipe } from 'valibot'
import type { Predicate } from './predicate.ts'

/** A question that a document has the decision answer. */
export const configuredPredicate = optional(
  pipe(
    any() as GenericSchema<unknown, Predicate>,
    check(predicate => !predicate || Object(predicate) === predicate),
  ),
)
