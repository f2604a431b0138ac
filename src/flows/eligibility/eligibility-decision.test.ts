import { expect, test, vi } from 'vitest'
import { DeviceCheckKind, EligibilityStepType, TestResultCode } from '#shared'
import { testDevice } from '../toolkit/stage.testing.ts'
import type { Predicate } from './configured-predicate.ts'
import { createEligibilityDecision } from './eligibility-decision.ts'

const connectivity = { hasCellularCapability: async () => true }

async function decisionWithFindings() {
  const provider = {
    main: { action: 'close', data: { eligibility: 'eligible', finalOffer: { minimalGrade: { code: 'A' } } } },
    survey: [{ action: 'first' }, { action: 'done' }],
    empty: {},
  }
  const decision = await createEligibilityDecision(
    testDevice({ OS: 'Android', Make: 'LGE' }, { connectivity }),
    provider,
  )
  decision.addDeviceTags(['vip'])
  decision.addDiagnosticsResults([
    { id: 'WIFI', result: 'pass' },
    { id: 'GPS', result: 'fail' },
  ])
  decision.addTimelineResults({
    __typename: 'SessionTradein',
    latestOffer: [{ type: 'Initial' }, { type: 'Final', minimalGrade: { code: 'B' } }],
  })
  decision.addResults([
    {
      id: 'imeiValidation',
      type: EligibilityStepType.Validation,
      passed: true,
      data: { imei: '1', results: { [DeviceCheckKind.Blacklist]: false, [DeviceCheckKind.FMiP]: false } },
    },
    { id: 'scratch', type: EligibilityStepType.Question, passed: true, data: { answers: [{ answerId: 'none' }] } },
    {
      id: 'condition',
      type: EligibilityStepType.MultiQuestion,
      passed: false,
      data: {
        answers: [
          { questionId: 'screen', optionId: 'good', result: 'pass' },
          { questionId: 'case', optionId: 'dented', result: 'fail' },
        ],
      },
    },
    {
      id: 'form',
      type: EligibilityStepType.ManualEntry,
      data: { allEntries: [{ entryId: 'colour', entryValue: 'red' }, { entryId: 'name' }] },
    },
    {
      id: 'pixels',
      type: EligibilityStepType.DiagnosticsTest,
      passed: true,
      data: { resultId: 'ok', result: TestResultCode.Pass },
    },
  ])
  return decision
}

test.each<[boolean, string]>([
  [true, 'always'],
  [true, 'hasCellularCapability'],
  [true, 'OS:Android'],
  [false, 'OS:windows'],
  [true, '!OS:ios'],
  [true, 'IMEI:blacklist;fmip:pass'],
  [false, 'IMEI:blacklist;fmip:fail'],
  [true, 'IMEI:blacklist'],
  [false, 'IMEI'],
  [true, 'IMEI:notSkipped'],
  [false, 'isManual'],
  [true, 'deviceTag:vip'],
  [true, 'timelineSession'],
  [true, 'timelineSession:Tradein'],
  [false, 'timelineSession:Wipe'],
  [true, 'timelineSession:ofNoKnownType'],
  [false, 'diagnosticsResults:pass'],
  [true, 'scratch:pass'],
  [true, 'scratch:none'],
  [true, 'scratch'],
  [true, 'condition:fail'],
  [true, 'condition:case:fail'],
  [true, 'condition:screen:good'],
  [true, 'condition:good'],
  [true, 'case:dented'],
  [true, 'screen:pass'],
  [true, 'form:colour:red'],
  [true, 'form:name'],
  [true, 'form:red'],
  [true, 'colour:red'],
  [false, 'pixels'],
  [true, 'pixels:pass'],
  [true, 'WIFI'],
  [true, 'GPS:fail'],
  [false, 'unheardOf'],
])('%s: %s', async (result, term) => {
  expect((await decisionWithFindings()).makeDecision(!result, [[term]])).toBe(result)
})

test.each<[boolean, Predicate]>([
  [false, []],
  [true, [[]]],
  [false, [['!']]],
  [true, [['OS:ios'], ['', 'always']]],
  [true, [['!', 'always', 'OS:ios']]],
  [true, { type: 'andPredicate', andPredicate: [{ type: 'OS', os: 'Android' }, [['always']]] }],
  [true, { type: 'orPredicate', orPredicate: [{ type: 'isManual', isManual: true }, [['always']]] }],
  [true, { type: 'expectedResult', stepId: 'scratch', expectedResult: true }],
  [true, { type: 'expectedResult', stepId: 'missing', expectedResult: false }],
  [false, { type: 'expectedResult', stepId: 'missing', expectedResult: false, ignoreMissingStep: true }],
  [true, { type: 'expectedDiagnosticsResult', testId: 'missing', expectedResult: 'pass', ignoreMissingStep: true }],
  [true, { type: 'expectedMultiResults', stepId: 'condition', expectedMultiResults: [{ id: 'case', result: false }] }],
  [false, { type: 'expectedMultiResults', stepId: 'missing', expectedMultiResults: [], ignoreMissingStep: true }],
  [
    true,
    {
      type: 'expectedManualEntryResults',
      stepId: 'form',
      expectedManualEntryResults: [{ entryId: 'colour', entryValue: 'red' }],
    },
  ],
  [
    false,
    { type: 'expectedManualEntryResults', stepId: 'missing', expectedManualEntryResults: [], ignoreMissingStep: true },
  ],
  [true, { type: 'IMEI', expectedResult: {} }],
  [false, { type: 'timelineSession', sessionType: 'Tradein', skipIfExists: true }],
  [true, { type: 'flowResultPredicate', flowName: 'main', expectedAction: 'close', conditionBehavior: 'pass' }],
  [true, { type: 'flowResultPredicate', flowName: 'survey', expectedAction: 'done', conditionBehavior: 'pass' }],
  [true, { type: 'flowResultPredicate', flowName: 'missing', expectedAction: 'close' }],
  [true, { type: 'eligibility', flowName: 'main' }],
  [false, { type: 'eligibility', flowName: 'missing' }],
  [true, { type: 'finalOfferPredicate', expectedFinalOfferCondition: ['A'] }],
  [true, { type: 'finalOfferPredicate', flowName: 'empty', expectedFinalOfferCondition: ['B'] }],
  [false, { type: 'finalOfferPredicate', flowName: 'missing', expectedFinalOfferCondition: false }],
  [false, { type: 'gradeEligibility', ineligibleGrades: ['D'] }],
])('%s: %j', async (result, predicate) => {
  expect((await decisionWithFindings()).makeDecision(!result, predicate)).toBe(result)
})

test.each<[boolean, string, Predicate]>([
  [true, 'A', { type: 'gradeEligibility', eligibleGrades: ['A', 'B'] }],
  [false, 'D', { type: 'gradeEligibility', eligibleGrades: ['A', 'B'] }],
  [true, 'A', { type: 'gradeEligibility', ineligibleGrades: ['D'] }],
  [false, 'D', { type: 'gradeEligibility', ineligibleGrades: ['D'] }],
])('%s for grade %s: %j', async (result, grade, predicate) => {
  const decision = await decisionWithFindings()
  decision.setDeviceGrade(grade)
  expect(decision.makeDecision(!result, predicate)).toBe(result)
})

test('a predicate that is unclear is named, and does not hold unless the caller says otherwise', async () => {
  const named = vi.spyOn(console, 'error').mockReturnValue()
  const decision = await decisionWithFindings()
  const unclear = { type: 'unknown' } as never
  expect(decision.makeDecision(true, unclear)).toBe(false)
  expect(decision.makeDecision(false, unclear, { ifUnclear: true })).toBe(true)
  expect(named.mock.calls).toEqual(Array(2).fill(['This predicate can\'t be understood: {"type":"unknown"}']))
})

test('without a predicate the caller decides', async () => {
  const decision = await createEligibilityDecision(testDevice())
  expect(decision.makeDecision(true)).toBe(true)
  expect(decision.makeDecision(false)).toBe(false)
})

test('a repeated step adds to its result, and only the findings can be forgotten', async () => {
  const decision = await decisionWithFindings()
  const [first] = decision.results
  decision.addResults([{ id: 'imeiValidation', type: EligibilityStepType.Validation, skipped: true }])
  expect(decision.results[0]).toBe(first)
  expect(first).toMatchObject({ skipped: true, passed: true })

  decision.setDeviceGrade('A')
  decision.clean()
  expect(decision.results).toEqual([])
  expect(decision.makeDecision(false, { type: 'gradeEligibility', eligibleGrades: ['A'] })).toBe(true)
})

test('the facts of the device are gathered once', async () => {
  const failing = { hasCellularCapability: () => Promise.reject(new Error('no answer')) }
  const phone = testDevice({ OS: 'iOS', Make: 'Apple', IMEI: '1' }, { connectivity: failing })
  const { options } = await createEligibilityDecision(phone)
  options.imei = '2'
  expect(options).toMatchObject({ os: 'ios', make: 'apple', imei: '1', hasCellularCapability: false, isManual: false })

  const { options: unknown } = await createEligibilityDecision(testDevice())
  unknown.imei = '2'
  unknown.imei = '3'
  expect([unknown.imei, unknown.os, unknown.hasCellularCapability]).toEqual(['2', 'android', undefined])
  expect(() => unknown.redirectCard).toThrow('Card was not chosen from redirect')
  unknown.redirectCard = { id: 'tile' }
  expect(unknown.redirectCard).toEqual({ id: 'tile' })
})
