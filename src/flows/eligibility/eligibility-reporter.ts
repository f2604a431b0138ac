import { SessionStatus, SessionType, type TestResultCode, testResultText } from '#shared'
import { defineReporter, getUtcOffsetHours, record } from '../toolkit/index.ts'
import { finalOfferCall } from '../trade-in/quotes/offer-records.ts'

/** The question as its records name it. */
export interface ReportedQuestion {
  id: string
  reportingName?: string | undefined
  availableOptions?: (string | undefined)[] | undefined
}

/** How a question was answered. */
interface ReportedAnswer {
  resultSelected: string
  faultCode?: unknown
  answerId?: string | undefined
  additionalText?: unknown
  reportPriority?: number | undefined
}

interface JourneyStart {
  id: string
  journeyId?: string | undefined
  variantId?: string | undefined
}

interface ServiceCall {
  input: unknown
  output?: unknown
  error?: unknown
}

/** Writes what an eligibility check asks, runs and decides, for the device's history. */
export const createEligibilityReporter = defineReporter(SessionType.Eligibility, {
  questionStart: record('question_start', (question: ReportedQuestion) => question),
  questionAction: record('question_action', (question: ReportedQuestion, questionAction: object) => ({
    ...question,
    questionAction,
  })),
  questionEnd: record('question_end', (question: ReportedQuestion, answer: ReportedAnswer) => ({
    ...question,
    ...answer,
  })),
  faultCodes: record('fault_codes', (codes: unknown) => ({ codes })),
  testStart: record('test_start', (categoryId: string, id: string) => ({ categoryId, id })),
  testAction: record('test_action', (action: string) => ({ action })),
  testEnd: record('test_end', (id: string, testInfo: unknown, result: TestResultCode, faultCode?: unknown) => ({
    id,
    testInfo,
    testResult: testResultText[result],
    faultCode,
  })),
  journeyStart: record('journey_start', (journey: JourneyStart) => ({ ...journey, utcOffset: getUtcOffsetHours() })),
  journeySummary: record('journey_summary', (data: object) => data),
  journeyEnd: record('journey_end', (reason: string, id: string) => ({ reason, id })),
  tradeInOfferButtonStatus: record('tradein_offer', (button_selected: string) => ({ button_selected })),
  deviceFinalOffersRequestResponse: finalOfferCall,
  getGradeRequestResponse: record('web_service', (call: ServiceCall) => ({
    type: 'Grading',
    ...call,
    method: 'getGrade',
  })),
  manualEntryStart: record('manual_entry_start', (id: string, type?: string) => ({ id, type })),
  manualEntryEnd: record('manual_entry_end', (id: string, type: string | undefined, enteredFields: object) => ({
    id,
    type,
    enteredFields,
  })),
  manualEntryInputs: record('manual_entry_inputs', (fields: object) => ({ ...fields })),
  printSelected: record('print_selected', (order_id?: string) => ({ print_selected: { order_id } })),
  logResultList: record('eligibility_result_list_summary', (items: object[]) => items),
  logResultListButtonAction: record('eligibility_result_list_action', (id: string) => ({ id })),
  logSummaryUserAction: record('user_action', (info: unknown) => ({
    view: 'eligibilitySummary',
    id: 'eligibilitySummaryAction',
    type: 'button',
    info,
  })),
})

export type EligibilityReporter = ReturnType<typeof createEligibilityReporter>

/** A check as the device's history keeps it, as far as it matters whether it is complete. */
export interface RecordedCheck {
  sessionInfo?: { state?: string | null } | null
  eligibility?: {
    tests?: { testId?: string; finalResult?: string }[] | null
    validations?: { validationId?: string; result?: string }[] | null
  } | null
}

const batteryChecks = ['voltage', 'health', 'temperature']

/** Whether the history has all of a check of the battery by now. */
export function isBatteryEligibilitySession(session: RecordedCheck | undefined): boolean {
  const { tests, validations } = session?.eligibility ?? {}
  return (
    session?.sessionInfo?.state === SessionStatus.Success &&
    tests?.some(({ testId }) => testId === 'BatteryDrain') === true &&
    batteryChecks.every(id => validations?.some(({ validationId }) => validationId === id) === true)
  )
}
