import { expect, test, vi } from 'vitest'
import { createTimelineQueryEmitter } from '#cloud'
import type { TimelineSession } from '#contracts/history'
import { answer, fakeApis, fakePhone, journeyInput, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { eligibilityFlow } from '../eligibility-flow.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'
import { recordedFailure } from './recorded-check.ts'

const pass = (testId: string) => ({ testId, finalResult: 'Pass' as const })
const validation = (validationId: string, result: 'Pass' | 'Fail' = 'Pass') => ({ validationId, result })
const checks = ['voltage', 'health', 'temperature'].map(id => validation(id))

/** Lets the device's history decide about a phone. */
async function judge(validations: object[], isThere = () => true, lastSteps: object[] = []) {
  const session = {
    __typename: 'SessionEligibility',
    sessionInfo: { id: '1', state: 'Success', firstTime: new Date().toISOString() },
    eligibility: { tests: [pass('BatteryDrain')], validations },
  } as TimelineSession
  const steps = [
    { id: 'health', type: 'question', title: '', extraData: { skip: true }, failure: { description: 'tired' } },
    ...lastSteps,
  ]
  const variants = [{ id: 'test', journeyOverrides: { showResults: true } }]
  const device = testDevice({ OS: 'Android' })
  const documents: Record<string, object> = {
    'flows/eligibility': { steps, variants },
    errorHandling: {},
  }
  fakePhone({ device })
  fakeApis({ configuration: { fetchStore: name => answer(structuredClone(documents[name])) } })
  fakeApis({ deviceTimeline: { query: () => createTimelineQueryEmitter().callTimeline(isThere() ? [session] : []) } })
  return runFlow(eligibilityFlow, await journeyInput({ device, variantId: 'test' }))
}

test('the history decides where it is asked, and shows each result', async () => {
  const customer = await judge(checks)
  const summary = await customer.sees('EligibilitySummary')
  expect(summary.input).toMatchObject({ state: 'eligible', showResults: true })
  summary.event('summaryResults', null)
  const results = await customer.sees('EligibilitySummaryResult')
  expect(results.input.timeline?.testResults).toEqual([{ testId: 'BatteryDrain', finalResult: 'Pass' }])
  customer.notify('back', {})
  await vi.waitFor(() => expect(customer.shows()).not.toContain('EligibilitySummaryResult'))
  expect(customer.shows()).toContain('EligibilitySummary')
  summary.done({ statusCode: 'continue' })
  expect(await customer.result).toMatchObject({ eligible: true, continue: true })
})

test('a check that the history hears of late is waited for as long as the customer wants', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] })
  let isThere = false
  const customer = await judge(checks, () => isThere)
  await vi.advanceTimersByTimeAsync(12_000)
  const question = await customer.sees('PromptError')
  isThere = true
  question.done({ optionSelected: 'retry' })
  expect((await customer.sees('EligibilitySummary')).input.state).toBe('eligible')
  customer.cancel()
})

test('what failed in the history counts where a step of the check is about it', async () => {
  const ofOthers = await judge([...checks, validation('colour', 'Fail')])
  expect((await ofOthers.sees('EligibilitySummary')).input.state).toBe('eligible')
  ofOthers.cancel()
  const own = await judge([validation('health', 'Fail'), ...checks])
  expect((await own.sees('EligibilitySummary')).input).toMatchObject({
    state: 'ineligible',
    eligibilityMessage: { reason: 'tired' },
  })
  own.cancel()
})

test.each([
  ['ended the check counts, whatever the history has of it', false, [], 'ineligible'],
  ['the check went on after does not', true, checks, 'eligible'],
])('an answer that %s', async (_, continueOnFail, recorded, state) => {
  const question = { id: 'day', type: 'question', continueOnFail, failure: { description: 'short' } }
  const customer = await judge(recorded, undefined, [question])
  const answer = { optionSelected: { optionId: 'no', result: 'fail' } }
  ;(await customer.sees('CosmeticQuestions')).done(answer)
  const { input } = await customer.sees('EligibilitySummary')
  expect(input).toMatchObject({ state, ...(!continueOnFail && { eligibilityMessage: { reason: 'short' } }) })
  customer.cancel()
})

test.each([
  ['Fail', 'health'],
  ['Pass', 'drain'],
] as const)('beside a skipped test, a check that ends as "%s" leaves the verdict to "%s"', (result, decides) => {
  const tests = [{ testId: 'drain', finalResult: 'Skipped' }]
  const session = { eligibility: { tests, validations: [validation('health', result)] } } as TimelineSession
  const steps = [{ id: 'drain' }, { id: 'health' }] as EligibilityStepConfig[]
  expect(recordedFailure(session, steps)?.id).toBe(decides)
})
