import { debugLog, PassFailText } from '#shared'
import { createEligibilityStepEvents } from '../steps/step-events.ts'
import type { StepFlow } from '../steps/step-flow.ts'
import { buildMultiQuestionViewInput } from './question-input.ts'

const log = debugLog('qor:apps:eligibility:multiQuestion')

/** Asks several questions on one page. One answer that fails, fails them all. */
export const multiQuestionStepFlow: StepFlow = async toolkit => {
  const { action, event, externalEvent, input, strings, tx, view, views } = toolkit
  const { step, store, eligibilityLogger, decision } = input
  const { id, type, affiliation, reportingName, questions = [] } = step
  log('cosmetic multi question start')
  strings(store.strings)
  const events = createEligibilityStepEvents(externalEvent)
  for (const { questionId = '', options = [] } of questions) {
    eligibilityLogger.questionStart({
      availableOptions: ['continue', ...options.map(({ result }) => result)],
      id: questionId,
      reportingName,
    })
  }

  const page = view(0, views.CosmeticMultiQuestions, buildMultiQuestionViewInput(tx, step, decision))
  page.on('optionSelected', () => event('incrementProgressBar', { type: 'markAnswer' }))
  page.on('explanationSelected', ({ status }) => {
    events.eligibilityQuestionAction(step, { type: 'explanation', status })
    event('toggleProgressBar', { show: status === 'end' })
    event('toggleAppBar', { show: status === 'end' })
  })
  const { answers = [] } = (await action(page)) ?? {}
  page.remove()

  for (const { questionId, optionId, result = PassFailText.Pass } of answers) {
    eligibilityLogger.questionEnd({ id: questionId, reportingName }, { resultSelected: result, answerId: optionId })
  }
  const passed = answers.every(({ result }) => result !== PassFailText.Fail)
  events.eligibilityQuestionDone(step, passed ? PassFailText.Pass : PassFailText.Fail)
  return { id, type, affiliation, passed, data: { answers } }
}
