import { expect, test } from 'vitest'
import { TestOutcome } from '#shared'
import { checks, startDiagnostics } from './diagnostics.testing.ts'

const categories = [
  { id: 'radio', title: 'Radio', tests: [{ id: 'wifi' }, { id: 'signal' }] },
  { id: 'power', title: 'Power', tests: [{ id: 'battery' }, { id: 'unknown' }] },
]
const document = {
  tests: [checks('wifi'), checks('signal'), checks('battery', { defaultSelected: false })],
  categories,
  suggestions: [
    { id: 'useWifi', title: 'Use Wi-Fi', categories: ['radio'], severity: 0, conditions: ["results.wifi === 'fail'"] },
    { id: 'broken', categories: ['radio'], conditions: ['results.wifi ==='] },
  ],
}

const results = (input: { categories: { tests?: { id: string; result?: TestOutcome | null }[] }[] }) =>
  Object.fromEntries(input.categories.flatMap(({ tests = [] }) => tests.map(({ id, result }) => [id, result])))

test('what is chosen is tested, and what is tested again leaves the other results as they are', async () => {
  const values: Record<string, unknown> = { wifi: false, signal: true, battery: true }
  const journey = await startDiagnostics({ values, document })
  const selection = await journey.sees('DiagnosticsCategorySelection')
  const tests = selection.input.categories.flatMap(category => category.tests ?? [])
  expect(tests.map(({ id, defaultSelected }) => [id, defaultSelected])).toEqual([
    ['wifi', true],
    ['signal', true],
    ['battery', false],
  ])
  selection.done({ selectedTestsIds: ['signal', 'wifi'], selectedCategoryIds: [] })

  const summary = await journey.sees('DiagnosticsSummary')
  expect(results(summary.input)).toEqual({ wifi: TestOutcome.Fail, signal: TestOutcome.Pass, battery: undefined })

  values.wifi = true
  values.signal = false
  summary.event('runSelectedTests', { testIds: ['wifi'] })
  const after = await journey.sees('DiagnosticsSummary')
  expect(results(after.input)).toEqual({ wifi: TestOutcome.Pass, signal: TestOutcome.Pass, battery: undefined })
  after.event('runSelectedTests', { testIds: [] })
  const unchanged = await journey.sees('DiagnosticsSummary')
  expect(results(unchanged.input)).toEqual(results(after.input))

  unchanged.done({ finish: true })
  expect(await journey.result).toEqual({
    testsResults: [
      { id: 'wifi', result: 'pass' },
      { id: 'signal', result: 'pass' },
    ],
    summary: [{ radio: { status: 'none', details: [] } }, { power: { status: 'none', details: [] } }],
    next: { finish: true },
  })
  expect(journey.remembers).toMatchObject({ tests_run: 1 })
})
