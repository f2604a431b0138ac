/*
 * Checks how raw test results become conclusions and outcomes, and how those results call for
 * suggestions. The first tests feed judgeTest with single values, covering strict settings and the
 * shortening of personal numbers. The later ones match patterns against results and evaluate
 * written conditions against a small session.
 */
import { expect, test } from 'vitest'
import { Severity, TestOutcome } from '#shared'
import { checks } from '../diagnostics.testing.ts'
import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'
import { evaluateSmartSuggestions, matchSuggestionPattern } from '../suggestions/match-suggestions.ts'
import { judgeTest } from './judge-test.ts'

const wifi = checks('wifi') as unknown as DiagnosticsTestDefinition
/**
 * Same check, but as an info test with the key whose value is reduced to counts.
 */
const packages = { ...wifi, type: 'info', data: { key: 'generalInstalledPackagesList' } }
const { Aborted, Fail, NotSupported, Pass, Skipped } = TestOutcome

// Each row holds the raw result, the conclusion, the outcome and the kept value. A measured object
// without a "value" member is kept as null, and a bare false fails although its conclusion is
// "value".
test.each([
  [undefined, null, Fail, null],
  [{ result: 'pass', metaData: { value: 45 } }, 'pass', Pass, 45],
  [{ result: 'pass', metaData: { value: { Level: 1 } } }, 'pass', Pass, null],
  [{ result: 'skip' }, 'skip', Skipped, null],
  [{ result: 'timeout' }, 'timeout', Skipped, null],
  [{ result: 'aborted' }, 'aborted', Aborted, null],
  [{ result: 'cancelled', reason: 'by hand' }, 'cancelled', null, null],
  [
    { result: 'cancelled', reason: "The hardware isn't available" },
    'notSupported',
    NotSupported,
    "The hardware isn't available",
  ],
  [false, 'value', Fail, false],
  [7, 'value', Pass, 7],
])('%o comes to %s', (raw, conclusion, outcome, value) => {
  expect(judgeTest(wifi, raw)).toEqual({ conclusion, outcome, data: { value } })
})

test('a document can count what was not tested as failed', () => {
  // Both switches are needed: failOnTimeout decides for "timeout", failOnSkip for the other three.
  // The conclusion keeps its word; only the outcome changes.
  const strict = { failOnSkip: true, failOnTimeout: true }
  for (const result of ['skip', 'timeout', 'notSupported', 'aborted']) {
    expect(judgeTest(wifi, { result }, strict)).toMatchObject({ conclusion: result, outcome: Fail })
  }
})

test('nobody can be recognised by what is kept of a result', () => {
  // Phone numbers keep three characters, subscriber and SIM numbers four, so "abc" is short enough
  // to stay whole. The record sits in an array inside an object to show that nesting is followed.
  const told = { PhoneNumber: '+447700900123', SubscriberID: '234101234567890', SimSerialNumber: 'abc', Gid1: '4B01' }
  const { data } = judgeTest(wifi, { networks: [told] })
  expect(data.value).toEqual({
    networks: [{ PhoneNumber: '123', SubscriberID: '7890', SimSerialNumber: 'abc', Gid1: '4B01' }],
  })
  const apps = [{ isThirdParty: true }, { isThirdParty: false }, { isThirdParty: true }]
  expect(judgeTest(packages, apps).data).toEqual({ value: { thirdPartyApps: 2, numberOfApps: 3 } })
})

test.each([
  [{ test: 'pass' }, { test: 'pass' }, true],
  [{}, { test: 'pass' }, false],
  [{ value: 2 }, { value: ['1', '2'] }, true],
  [{ apps: ['b', 'a'] }, { apps: [['a', 'b']] }, true],
  [{ apps: ['a'] }, { apps: [['a', 'b']] }, false],
  [{ flag: false }, { flag: true }, true],
])('%o against %o: %s', (results, pattern, matches) => {
  expect(matchSuggestionPattern(results, pattern)).toBe(matches)
})

test('suggestions are called for by words, by what was measured, and by the phone; one that can not be read is not', () => {
  // The place of a condition becomes its suggestion's id. The fourth needs a true version
  // comparison, since "14" sorts before "9" as text; the fifth names a test without a result, and
  // the last is cut off.
  const conditions = [
    "results.battery === 'fail'",
    'values.battery.Level < 20',
    "matches({ battery: ['fail', 'skip'] })",
    "versionCompare(device_info.OSVersion, '9') > 0",
    "results.other === 'pass'",
    'results.battery ===',
  ]
  const suggestionsDefs = conditions.map((condition, id) => ({
    id: String(id),
    categories: ['power'],
    severity: Severity.Major,
    sortOrder: 0,
    actions: [],
    conditions: [condition],
  })) as never
  // The battery entry serves two conditions: its word answers the first, and its measured level of
  // 5, below 20, the second.
  const sessionResults = {
    battery: { result: 'fail', metaData: { value: { Level: 5 } } },
    device_info: { OSVersion: '14' },
  }
  const called = evaluateSmartSuggestions({ suggestionsDefs, sessionResults })
  expect(called.map(({ id }) => id)).toEqual(['0', '1', '2', '3'])
})
