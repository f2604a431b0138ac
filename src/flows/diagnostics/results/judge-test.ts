import { isRecord, TestOutcome } from '#shared'
import type { DiagnosticsConfiguration, DiagnosticsTestDefinition } from '../diagnostics-document.ts'
import { summarizeInstalledPackages } from './installed-packages.ts'

const resultWords = ['fail', 'pass', 'aborted', 'skip', 'notSupported', 'timeout', 'cancelled'] as const

/** What the journey keeps of a test's result: the word for it, "value" for one that only measures, null for none at all. */
export type Conclusion = (typeof resultWords)[number] | 'value' | null

export interface JudgedTest {
  conclusion: Conclusion
  /** Null for a test that was called off. */
  outcome: TestOutcome | null
  /** What it measured, or why it could not. */
  data: { value: unknown }
}

interface RawOutcome {
  result?: unknown
  reason?: unknown
  metaData?: { value?: unknown }
}

/** Makes sense of whatever came out of a test. */
export function judgeTest(
  test: DiagnosticsTestDefinition,
  raw: unknown,
  progress: Pick<DiagnosticsConfiguration['progress'], 'failOnSkip' | 'failOnTimeout'> = {},
): JudgedTest {
  const { conclusion, value } = conclude(test, raw)
  return { conclusion, outcome: outcomeOf(conclusion, raw, progress), data: { value: shortenNumbers(value) } }
}

function conclude(test: DiagnosticsTestDefinition, raw: unknown): { conclusion: Conclusion; value: unknown } {
  if (raw === undefined || raw === null) return { conclusion: null, value: null }
  const { result, reason, metaData } = Object(raw) as RawOutcome
  const lacksHardware = result === 'cancelled' && /hardware isn't available/i.test(String(reason))
  if (lacksHardware) return { conclusion: 'notSupported', value: reason }
  const conclusion = resultWords.find(word => word === result)
  if (conclusion) return { conclusion, value: measured(metaData?.value) }
  return { conclusion: 'value', value: test.type === 'info' ? summarizeInstalledPackages(test, raw) : raw }
}

function measured(value: unknown): unknown {
  if (isRecord(value) && value.value) return value.value
  return typeof value === 'string' || typeof value === 'number' ? value : null
}

function outcomeOf(
  conclusion: Conclusion,
  raw: unknown,
  { failOnSkip, failOnTimeout }: { failOnSkip?: boolean | undefined; failOnTimeout?: boolean | undefined },
): TestOutcome | null {
  if (conclusion === null || conclusion === 'fail' || raw === false) return TestOutcome.Fail
  if (conclusion === 'cancelled') return null
  if (conclusion === 'timeout') return failOnTimeout ? TestOutcome.Fail : TestOutcome.Skipped
  const notRun = { aborted: TestOutcome.Aborted, skip: TestOutcome.Skipped, notSupported: TestOutcome.NotSupported }
  if (!Object.hasOwn(notRun, conclusion)) return TestOutcome.Pass
  return failOnSkip ? TestOutcome.Fail : notRun[conclusion as keyof typeof notRun]
}

/** The word that ends a result's id. */
export const outcomeWords: Partial<Record<TestOutcome, string>> = {
  [TestOutcome.Pass]: 'pass',
  [TestOutcome.Fail]: 'fail',
  [TestOutcome.Aborted]: 'aborted',
  [TestOutcome.Skipped]: 'skip',
  [TestOutcome.NotSupported]: 'notSupported',
}

/** Members by which the customer could be told, with how much of their end stays. */
const personalNumbers: [name: RegExp, kept: number][] = [
  [/phone_?number|voice_?mail_?number|msisdn/i, 3],
  [/sim_?serial|subscriber_?id|imsi|iccid/i, 4],
]

/** A copy of what the phone told, in which nobody can be recognised by their numbers. */
function shortenNumbers(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(shortenNumbers)
  if (!isRecord(value)) return value
  const members = Object.entries(value).map(([name, member]) => {
    const [, kept] = personalNumbers.find(([pattern]) => pattern.test(name)) ?? []
    const isNumber = typeof member === 'string' || typeof member === 'number'
    return [name, kept && isNumber ? String(member).slice(-kept) : shortenNumbers(member)]
  })
  return Object.fromEntries(members)
}
