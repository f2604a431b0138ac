import {
  any,
  array,
  boolean,
  check,
  entriesFromList,
  type GenericSchema,
  type InferOutput,
  is,
  object,
  optional,
  partial,
  picklist,
  pipe,
  string,
  union,
  unknown,
} from 'valibot'
import { DeviceCheckKind, findStrangers, isRecord } from '#shared'

const stepId = string()
const ignoreMissingStep = optional(boolean())

/** The questions that configuration can ask, by type, with what each of them names. */
const questions = {
  always: object({ value: boolean() }),
  isManual: object({ isManual: boolean() }),
  hasCellularCapability: object({ hasCellularCapability: boolean() }),
  OS: object({ os: string() }),
  IMEI: object({
    expectedResult: union([
      picklist(['skipped', 'notSkipped']),
      partial(object(entriesFromList(Object.values(DeviceCheckKind), boolean()))),
    ]),
  }),
  /** The grade must be among the eligible ones or, where only those are named, not among the ineligible ones. */
  gradeEligibility: object({ eligibleGrades: optional(array(string())), ineligibleGrades: optional(array(string())) }),
  deviceTag: object({ expectedResult: string() }),
  expectedResult: object({ stepId, expectedResult: boolean(), ignoreMissingStep }),
  expectedDiagnosticsResult: object({ testId: string(), expectedResult: string(), ignoreMissingStep }),
  expectedMultiResults: object({
    stepId,
    expectedMultiResults: array(object({ id: string(), result: boolean() })),
    ignoreMissingStep,
  }),
  expectedManualEntryResults: object({
    stepId,
    expectedManualEntryResults: array(object({ entryId: string(), entryValue: unknown() })),
    ignoreMissingStep,
  }),
  timelineSession: object({ sessionType: optional(string()), skipIfExists: optional(boolean()) }),
  flowResultPredicate: object({
    flowName: string(),
    expectedAction: string(),
    conditionBehavior: optional(string()),
  }),
  eligibility: object({ flowName: string(), expectedEligibilityCondition: optional(string()) }),
  finalOfferPredicate: object({
    flowName: optional(string()),
    expectedFinalOfferCondition: optional(union([boolean(), array(string())])),
  }),
}

export type Questions = { [Type in keyof typeof questions]: InferOutput<(typeof questions)[Type]> } & {
  andPredicate: { andPredicate: Predicate[] }
  orPredicate: { orPredicate: Predicate[] }
}

export type PlainPredicate = { [Type in keyof Questions]: { type: Type } & Questions[Type] }[keyof Questions]

/** Either one question, or clauses of terms: it holds when all terms of any clause do. */
export type Predicate = PlainPredicate | string[][]

/** A question that a document has the decision answer. */
export const configuredPredicate = optional(
  pipe(
    any() as GenericSchema<unknown, Predicate>,
    check(predicate => !predicate || Object(predicate) === predicate),
  ),
)

/** A member that is `null` says nothing, as anywhere in a document. */
export function withoutNulls<Written>(written: Written): Written {
  if (!isRecord(written)) return written
  const said = Object.entries(written).filter(([, value]) => value !== null)
  const members = said.map(([name, value]) => [name, Array.isArray(value) ? value.map(withoutNulls) : value])
  return Object.fromEntries(members)
}

/** Whether a predicate is written as one, and asks nothing that is not known here. */
export function isUnderstood(predicate: unknown): boolean {
  if (Array.isArray(predicate)) return is(array(array(string())), predicate)
  const { type, andPredicate, orPredicate } = Object(predicate)
  const parts = { andPredicate, orPredicate }[type as string]
  if (parts) return Array.isArray(parts) && parts.every(isUnderstood)
  if (!Object.hasOwn(questions, type)) return false
  const question = questions[type as keyof typeof questions]
  return is(question, predicate) && findStrangers(predicate, Object.keys(question.entries)).every(([, meant]) => !meant)
}
