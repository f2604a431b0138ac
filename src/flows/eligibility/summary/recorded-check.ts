import type { Sent } from '#contracts'
import type { TimelineSession, TimelineViewables } from '#contracts/history'
import type { EligibilitySummaryResultView } from '#contracts/trade-in'
import type { Device } from '#device'
import type { FlowToolkit, Translate } from '#engine'
import {
  EligibilityResult,
  isSkippedResult,
  EligibilityStringKey as Key,
  SessionStatus,
  SessionType,
  sleep,
  TimelinePassFail,
} from '#shared'
import { createTimelineClient } from '../../history/timeline-client.ts'
import {
  type ErrorPromptConfig,
  ErrorPromptOption,
  FailureTextKey,
  showErrorPrompt,
  translateOrDefault,
} from '../../toolkit/index.ts'
import type { EligibilityDocument } from '../eligibility-document.ts'
import { isBatteryEligibilitySession } from '../eligibility-reporter.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import type { StepToolkit } from '../steps/step-flow.ts'

/** A check as the device's history has it, and how such sessions are shown. */
export interface RecordedCheck {
  session: TimelineSession
  timelineViewables: Sent<TimelineViewables>
}

/** The name by which the history knows a session. */
export interface RecordedSession {
  type: string
  id: string
}

/** How long the history may take to have all of a check, and how often it is asked, in milliseconds. */
const patience = 10_000
const interval = 1000

/** Reads a check from the history, which the phone's records reach only after a while. Nothing when it isn't there by then. */
export async function readRecordedCheck(
  { tx, strings, action }: Pick<FlowToolkit, 'tx' | 'strings' | 'action'>,
  device: Device | undefined,
  recorded: RecordedSession,
  isComplete: (session: TimelineSession) => boolean = () => true,
  time = patience,
): Promise<RecordedCheck | undefined> {
  const client = await action(createTimelineClient(device, tx, strings, { minimalView: false }))
  const query = { session: { sessionTypesIdsVariants: [{ type: recorded.type as SessionType, id: recorded.id }] } }
  const end = Date.now() + time
  for (;;) {
    const { timeline, timelineViewables } = (await action(client.getDeviceTimelineInput(query))) ?? {}
    // Sessions hold no captions.
    const [session] = (timeline ?? []) as TimelineSession[]
    if (session && timelineViewables && isComplete(session)) return { session, timelineViewables }
    if (Date.now() >= end) return undefined
    await action(sleep(interval))
  }
}

/**
 * Reads from the history what a journey has just told it, for as long as the customer wants to wait. Nothing when they give up on it.
 * The customer reads `known` meanwhile.
 */
export async function awaitRecord(
  toolkit: Pick<FlowToolkit, 'action' | 'strings' | 'tx' | 'view' | 'views'>,
  errorStore: ErrorPromptConfig,
  read: () => Promise<RecordedCheck | undefined>,
  known?: { description: string; values: object },
): Promise<RecordedCheck | undefined> {
  const late = {
    errorCode: 'SERVER_ERROR',
    title: FailureTextKey.LateTitle,
    description: FailureTextKey.Late,
    ...known,
  }
  for (;;) {
    const recorded = await read()
    if (recorded) return recorded
    const answer = await toolkit.action(showErrorPrompt(toolkit, errorStore, late))
    if (answer !== ErrorPromptOption.Retry) return undefined
  }
}

export const isBatteryCheck = (session: TimelineSession) =>
  isBatteryEligibilitySession(session as Parameters<typeof isBatteryEligibilitySession>[0])

/** Whether the history has the end of a check, however far that came. */
export const hasEnded = ({ sessionInfo }: TimelineSession) => sessionInfo?.state === SessionStatus.Success

/** What the history says of the phone: it passed each test, and each of the steps that were to be validated. */
export function recordedVerdict({ eligibility }: TimelineSession, steps: EligibilityStepConfig[]): EligibilityResult {
  const { tests, validations } = eligibility ?? {}
  const isPass = (result: unknown) => result === TimelinePassFail.Pass
  const passed =
    tests?.every(({ finalResult }) => isPass(finalResult)) &&
    validations
      ?.filter(({ validationId }) => steps.some(({ id }) => id === validationId))
      .every(({ result }) => isPass(result))
  return passed ? EligibilityResult.Eligible : EligibilityResult.Ineligible
}

/**
 * The first step that the phone failed, by what the history says, or else the first that was skipped. The check may have gone on
 * all the same.
 */
export function recordedFailure({ eligibility }: TimelineSession, steps: EligibilityStepConfig[]) {
  const { tests, validations } = eligibility ?? {}
  const results = [
    ...(tests ?? []).map(({ testId, finalResult }) => ({ id: testId, result: finalResult })),
    ...(validations ?? []).map(({ validationId, result }) => ({ id: validationId, result })),
  ].filter(({ result }) => result !== TimelinePassFail.Pass)
  const stepOf = (found: typeof results) => steps.find(({ id }) => found.some(each => each.id === id))
  return stepOf(results.filter(({ result }) => !isSkippedResult(result))) ?? stepOf(results)
}

/** The single results as the view draws them. */
export function recordedResultsInput(
  { session, timelineViewables }: RecordedCheck,
  { icons, steps }: EligibilityDocument,
  tx: Translate,
): Sent<EligibilitySummaryResultView['input']> {
  const validations = steps.flatMap(step => step.validations ?? [])
  const captions = validations.flatMap(({ id, failure }) => (failure?.caption ? [[id, tx(failure.caption)]] : []))
  const tests = session.eligibility?.tests ?? session.testResults ?? []
  return {
    timeline: {
      testResults: tests.map(({ testId, finalResult }) => ({ testId: testId ?? '', finalResult: finalResult ?? '' })),
      eligibility: session.eligibility,
    },
    timelineViewables: { eligibility: timelineViewables.eligibility },
    icons: { resultPass: icons.summaryResultPass, resultFail: icons.summaryResultFail },
    strings: {
      ...Object.fromEntries(resultTexts.map(key => [key, tx(key)])),
      [Key.EligibilitySummaryResultsNotAvailable]: translateOrDefault(
        Key.EligibilitySummaryResultsNotAvailable,
        '',
        tx,
      ),
    },
    suggestions: [],
    validationFailureCaptions: Object.fromEntries(captions),
    hideValidations: validations.filter(({ hideValidation }) => hideValidation).map(({ id }) => id),
  }
}

const resultTexts = [
  Key.EligibilitySummaryResultsTitle,
  Key.EligibilitySummaryResultsFail,
  Key.EligibilitySummaryResultsPass,
  Key.EligibilitySummaryResultsShowMoreButtonCaption,
  Key.EligibilitySummaryResultsSuggestionsTitle,
  Key.EligibilitySummaryResultsContinueButtonCaption,
]

/** Shows a recorded check until the customer goes on. False when the history doesn't have it. */
export async function showRecordedCheck(toolkit: StepToolkit): Promise<boolean> {
  const { action, input, on, tx, view, views } = toolkit
  const { recordedCheck, eligibilityLogger, step, store } = input
  const id = eligibilityLogger.getContext()
  const recorded = { type: SessionType.Eligibility, id: String(id) }
  const check =
    recordedCheck ?? (id ? await readRecordedCheck(toolkit, undefined, recorded, undefined, 6000) : undefined)
  if (!check) return false
  const results = recordedResultsInput(check, store, tx)
  const page = view(0, views.EligibilitySummaryResult, {
    ...results,
    timeline: {
      testResults: [
        ...(results.timeline?.testResults ?? []),
        ...(step.showCosmeticQuestions ? answeredQuestions(check) : []),
      ],
    },
  })
  on('back', () => page.done(undefined), page.signal)
  await action(page)
  page.remove()
  return true
}

/** The answers about the phone, as if they were tests. */
export function answeredQuestions({ session, timelineViewables }: RecordedCheck) {
  const { questions: answered } = session.eligibilitySession?.eligibility ?? session.eligibility ?? {}
  return (answered ?? []).flatMap(({ questionId, answer }) => {
    const question = timelineViewables.eligibility?.questions.find(({ id }) => id === questionId)
    const result = question?.questionResults.find(({ id }) => id === answer?.answerId)
    if (!question || !result) return []
    return [{ testId: question.id, finalResult: result.result === 'pass' ? 'Pass' : 'Fail' }]
  })
}
