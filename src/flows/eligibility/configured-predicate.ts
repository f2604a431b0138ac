import { any, type GenericSchema, optional } from 'valibot'
import type { Predicate } from './predicate.ts'

/** A question that a document has the decision answer. */
export const configuredPredicate = optional(any() as GenericSchema<unknown, Predicate>)
