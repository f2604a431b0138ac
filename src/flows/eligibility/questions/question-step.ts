import type { Sent } from '#contracts'
import type { ChosenAnswer, CosmeticQuestionsView } from '#contracts/trade-in'
import { DocumentError, debugLog, PassFailText, sleep, TestResultCode } from '#shared'
import { createPreloaderHelper } from '../../toolkit/index.ts'
import { blockViewFlow } from '../blockers/block-view-flow.ts'
import { blockerRegistry } from '../blockers/device-blockers.ts'
import { eligibilityDocument } from '../eligibility-document.ts'
import type { EligibilityStepResult } from '../step-result.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import { createEligibilityStepEvents } from '../steps/step-events.ts'
import type { StepFlow } from '../steps/step-flow.ts'
import { buildQuestionViewInput } from './question-input.ts'

const log = debugLog('qor:apps:eligibility:question')

/** Answers that other steps of the check have found out, by the question's id. */
const derivedQuestionAnswers: Record<string, (found: readonly EligibilityStepResult[]) => PassFailText | undefined> = {
  scratchQuestion(found) {
    const { passed, data } = found.findLast(({ id }) => id === 'mirrorTest') ?? {}
    if (passed) return PassFailText.Pass
    // A test that could not run has no id of its own, and found nothing.
    return data?.id !== undefined && data.result === TestResultCode.Fail ? PassFailText.Fail : undefined
  },
}

/**
 * Asks one question about the phone. Where the phone can tell by itself whether something stands in the way, such as a lock, the
 * question waits until that is gone.
 */
export const questionStepFlow: StepFlow = async toolkit => {
  const { action, externalEvent, input, on, signal, strings, tx, view, views } = toolkit
  const { step, store, device, eligibilityLogger, imei, noFramework } = input
  const { id, reportingName, options = [] } = step
  // A phone that was entered by hand can't tell.
  const blockView = device.isVirtual() ? undefined : step.blockView
  log('cosmetic question start')
  strings(store.strings)
  const events = createEligibilityStepEvents(externalEvent)
  const question = buildQuestionViewInput(store, tx, step, derivedQuestionAnswers[id]?.(input.data.results))
  eligibilityLogger.questionStart({
    availableOptions: ['continue', ...options.map(({ result }) => result)],
    id,
    reportingName,
  })

  const isBlocked = async () => {
    const preloader = createPreloaderHelper(toolkit, 1)
    preloader.show()
    const blocks = await action(blocker().shouldBlock())
    preloader.remove()
    return blocks
  }
  const blocker = () => {
    const create = blockerRegistry[blockView?.blockerName ?? '']
    if (!create) throw new DocumentError(eligibilityDocument.name, step.id, 'invalid blocker name')
    return create(device, { ...blockView, imei, noFramework, on, signal })
  }

  let stillBlocked = false
  if (blockView) {
    stillBlocked = await isBlocked()
    if (!stillBlocked) return conclude(firstOption(step, PassFailText.Pass))
    if (!blockView.checkOnly) {
      const answer = await untilUnblocked()
      return conclude(answer, answer?.result === PassFailText.Fail ? step.failure?.faultCode : undefined)
    }
  }
  const answer = await ask(question)
  const result = answer?.result === PassFailText.Fail ? PassFailText.Fail : PassFailText.Pass
  events.eligibilityQuestionDone(step, result)
  return conclude(answer, step.failure?.faultCode)

  /** Goes on by itself once the phone is free. Until then the customer can only say that it won't be. */
  async function untilUnblocked(): Promise<ChosenAnswer | undefined> {
    const cosmeticQuestionsViewData = {
      ...question,
      options: question.options.filter(({ result }) => result === PassFailText.Fail),
    }
    const promise = blocker().waitForBlockerToResolve()
    const outcome = await action(toolkit.flow(blockViewFlow, { cosmeticQuestionsViewData, promise }))
    if (outcome && 'optionSelected' in outcome.data) {
      return { ...outcome.data.optionSelected, result: PassFailText.Fail }
    }
    return firstOption(step, PassFailText.Pass)
  }

  async function ask(shown: Sent<CosmeticQuestionsView['input']>): Promise<ChosenAnswer | undefined> {
    const page = view(0, views.CosmeticQuestions, shown)
    page.on('optionSelected', () => toolkit.event('incrementProgressBar', { type: 'markAnswer' }))
    page.on('explanationSelected', ({ status }) => {
      const show = status === 'end'
      eligibilityLogger.questionAction(
        { availableOptions: ['continue'], id, reportingName },
        { type: 'explanation', status },
      )
      events.eligibilityQuestionAction(step, { type: 'explanation', status })
      toolkit.event('toggleProgressBar', { show })
      toolkit.event('toggleAppBar', { show })
    })
    const answer = (await action(page))?.optionSelected
    if (blockView?.checkForError && stillBlocked) {
      stillBlocked = await isBlocked()
      if (stillBlocked) return askAgain(page, answer)
    }
    page.remove()
    return answer
  }

  /** Says that the phone is not free yet, on the question that was answered or on the next. */
  async function askAgain(
    page: { update(input: { errorMessage: string }): void },
    answer: ChosenAnswer | undefined,
  ): Promise<ChosenAnswer | undefined> {
    const errorMessage = tx(blockView?.errorMessage ?? '')
    const answered = withAnswer(question, answer?.optionId)
    const { errorMessageIntervalMs } = blockView ?? {}
    if (!errorMessageIntervalMs) return ask({ ...answered, errorMessage })
    page.update({ errorMessage: errorMessage as unknown as string })
    await action(sleep(errorMessageIntervalMs))
    return ask(answered)
  }

  function conclude(answer: ChosenAnswer | undefined, faultCode?: unknown): EligibilityStepResult {
    const { optionId, dataInput, result: resultSelected = PassFailText.Pass } = answer ?? {}
    const facts = { resultSelected, faultCode, answerId: optionId, additionalText: dataInput }
    eligibilityLogger.questionEnd({ id, reportingName }, facts)
    return questionResult(step, answer)
  }
}

type Question = Sent<CosmeticQuestionsView['input']>

/** The question as it stands once this answer is marked. */
function withAnswer(question: Question, optionId: string | undefined): Question {
  if (!optionId) return question
  const options = question.options.map(option => ({ ...option, defaultSelected: option.id === optionId }))
  return { ...question, options }
}

function firstOption({ id, options = [] }: EligibilityStepConfig, wanted: PassFailText): ChosenAnswer | undefined {
  const index = options.findIndex(({ result }) => result === wanted)
  if (index < 0) return undefined
  return { optionId: options[index]?.id ?? `question_option_${index}`, questionId: id, result: wanted }
}

function questionResult(
  { id, type, affiliation }: EligibilityStepConfig,
  answer: ChosenAnswer | undefined,
): EligibilityStepResult {
  const passed = answer?.result !== PassFailText.Fail
  if (!answer) return { id, type, affiliation, passed, data: { answers: [] } }
  const { optionId, questionId = id, dataInput, result } = answer
  return {
    id,
    type,
    affiliation,
    passed,
    data: { answers: [{ optionId, answerId: optionId, questionId, dataInput, result }] },
  }
}
