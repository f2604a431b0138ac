import type { TimelineOffer, TimelineSession } from '#contracts/history'
import { EligibilityStepName, EligibilityStepType, inOrder, isRecord, TimelinePassFail } from '#shared'
import type { EligibilityStepConfig } from '../../../eligibility/steps/step-document.ts'
import type { RecordedCheck } from '../../../eligibility/summary/recorded-check.ts'
import { forbidsSale } from '../../../eligibility/verdict.ts'
import { isFinalOffer, withoutNullTexts } from '../../quotes/quote-service.ts'

/** What decided about an offer, as far as the customer is told. */
export interface DecidingStep {
  id: string
  type: string
  failure?: EligibilityStepConfig['failure']
  /** The phone is not bought at any price. */
  isForbidding?: boolean
}

/** The offer for good that the phone has had last. */
export function finalOfferOf({ latestOffer }: TimelineSession): TimelineOffer | undefined {
  const offer = latestOffer?.find(isFinalOffer)
  return offer && withoutNullTexts(offer)
}

/** The same, as long as it holds. One that the phone was just given does, whatever its clock says. */
export function validOfferOf(session: TimelineSession, isNew = false): TimelineOffer | undefined {
  for (const each of session.latestOffer ?? []) {
    const offer = finalOfferOf({ latestOffer: [each] })
    if (offer && (!offer.expiry || new Date(offer.expiry) > new Date())) return offer
  }
  return isNew ? finalOfferOf(session) : undefined
}

/** What tells nothing about the phone's value. */
const ofBattery = ['health', 'voltage', 'temperature']

/**
 * What stands against the phone, by what the history has: what forbids the sale or else the first thing; nothing where it passed
 * everything.
 */
export function timelineFinalStep(
  { session, timelineViewables }: RecordedCheck,
  steps: readonly EligibilityStepConfig[],
): DecidingStep | undefined {
  const isPass = (result: unknown) => result === TimelinePassFail.Pass
  const failed = (type: string, id: string | null | undefined): DecidingStep => {
    const step = steps.find(each => each.id === id || each.stepId === id)
    return { type, id: id ?? '', failure: step?.failure, isForbidding: forbidsSale(step ?? { id: id ?? '' }) }
  }
  const tests = latest(session.testResults, 'testId').filter(({ finalResult }) => !isPass(finalResult))
  const validations = latest(session.validationResults, 'validationId').filter(
    // What could not be measured is worth "-1".
    ({ validationId, result, value }) =>
      !isPass(result) && String(value) !== '-1' && !ofBattery.includes(validationId ?? ''),
  )
  const questions = latest(answersOf(session), 'questionId').filter(({ questionId, answer }) => {
    const viewable = timelineViewables.eligibility?.questions.find(({ id }) => id === questionId)
    return viewable?.questionResults.find(({ id }) => id === answer?.answerId)?.result === 'fail'
  })
  const failures = [
    ...tests.map(({ testId }) => failed('test', testId)),
    ...validations.map(({ validationId }) => failed('validation', validationId)),
    ...questions.map(({ questionId }) => failed(EligibilityStepType.Question, questionId)),
  ]
  return failures.find(({ isForbidding }) => isForbidding) ?? failures[0]
}

const answersOf = ({ eligibilitySession, questions }: TimelineSession) =>
  eligibilitySession?.eligibility?.questions ?? questions ?? []

/** Whoever goes back may answer again: what came last counts, in the place of what came first. */
function latest<Entry extends object>(entries: readonly Entry[] | null | undefined, key: keyof Entry): Entry[] {
  return [...new Map((entries ?? []).map(entry => [entry[key], entry])).values()]
}

/** The phone's identifiers that the check has looked at, else those that it told by itself. */
export function checkedIdentifiers(session: TimelineSession | undefined) {
  const validations = [
    ...(session?.eligibilitySession?.eligibility?.validations ?? []),
    ...(session?.validationResults ?? []),
  ]
  const checkedBy = (step: EligibilityStepName) => {
    const value = validations.findLast(({ validationId }) => validationId === step)?.value
    return value ? String(value) : undefined
  }
  const { imei, serialNumber } = session?.deviceInfo?.attributes?.standardIdentifiers ?? {}
  return {
    checkedImei: checkedBy(EligibilityStepName.ImeiValidation),
    imei: checkedBy(EligibilityStepName.ImeiValidation) ?? imei ?? undefined,
    serialNumber: checkedBy(EligibilityStepName.SerialValidation) ?? serialNumber ?? undefined,
    msisdn: checkedBy(EligibilityStepName.MsisdnValidation),
  }
}

const listed: EligibilityStepType[] = [
  EligibilityStepType.DiagnosticsTest,
  EligibilityStepType.DiagnosticsLegacyTest,
  EligibilityStepType.Question,
]

/** How the phone did in each of the steps, as the history has it: "pass" or another word, and whether it passed with a remark. */
export function recordedResults(
  { session, timelineViewables }: RecordedCheck,
  steps: readonly EligibilityStepConfig[],
) {
  const tests = latest(session.testResults, 'testId')
  const answers = latest(answersOf(session), 'questionId')
  return inOrder(steps)
    .filter(({ type }) => listed.includes(type))
    .map(({ id, stepId, type }) => {
      const isOf = (name: unknown) => name === id || name === stepId
      if (type === EligibilityStepType.Question) {
        const given = answers.find(({ questionId }) => isOf(questionId))?.answer?.answerId
        const options = timelineViewables.eligibility?.questions.find(question => isOf(question.id))?.questionResults
        const result = options?.find(option => option.id === given)?.result
        return { stepId, type, result: result === undefined ? undefined : String(result), hasRemark: false }
      }
      const test = tests.find(({ testId }) => isOf(testId))
      const hasRemark = type === EligibilityStepType.DiagnosticsTest && hasRejects(test?.value)
      return { stepId, type, result: test?.finalResult?.toLowerCase(), hasRemark }
    })
}

function hasRejects(value: unknown): boolean {
  try {
    const told: unknown = typeof value === 'string' ? JSON.parse(value) : value
    return isRecord(told) && Boolean(told.passedWithRejects)
  } catch {
    return false
  }
}
