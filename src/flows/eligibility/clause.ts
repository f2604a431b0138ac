import { DeviceCheckKind, debugLog, SessionType, warnOnce } from '#shared'
import type { EligibilityDecision } from './eligibility-decision.ts'
import { hasTimelineSession, imeiMeets, testResultsAndAnswersEx } from './findings.ts'

const log = debugLog('qor:apps:eligibility:decision')

/** Terms with a meaning of their own, by name. Any other name is that of a finding. */
const terms = new Map<string, (decision: EligibilityDecision, one?: string, other?: string) => boolean>([
  ['always', () => true],
  ['hasCellularCapability', ({ options }) => options.hasCellularCapability === true],
  ['OS', isOfSystem],
  ['IMEI', imeiTerm],
  ['isManual', ({ options }) => options.isManual],
  ['deviceTag', ({ deviceTags }, tag = '') => deviceTags.includes(tag)],
  ['timelineSession', (decision, type = '') => hasTimelineSession(decision, type in SessionType ? type : undefined)],
  [
    'diagnosticsResults',
    ({ diagnosticsResults }, word) =>
      diagnosticsResults.length > 0 && diagnosticsResults.every(({ result }) => !word || result === word),
  ],
])

/** Whether all terms of a clause hold, such as `["OS:android", "!deviceTag:vip"]`; with "!" in front, whether not all do. */
export function clauseHolds(clause: string[], decision: EligibilityDecision): boolean {
  log(`testing extended predicate array ${JSON.stringify(clause)}`)
  const isNegated = clause[0] === '!'
  const written = clause.slice(isNegated ? 1 : 0).filter(Boolean)
  const allHold = written.every(term => {
    const result = termHolds(term, decision)
    log(`testResultsAndAnswersEx andResult ${result}`)
    return result
  })
  return allHold !== isNegated
}

/** A term is a name with up to two words after it: `name:one:other`, after "!" where it must not hold. */
function termHolds(term: string, decision: EligibilityDecision): boolean {
  const isNegated = term.startsWith('!')
  const [name = '', one, other] = term.slice(isNegated ? 1 : 0).split(':')
  return findingHolds(decision, name, one, other) !== isNegated
}

function findingHolds(decision: EligibilityDecision, name: string, one?: string, other?: string): boolean {
  const own = terms.get(name)
  if (own) return own(decision, one, other)
  const result = testResultsAndAnswersEx(decision, name, one, other)
  log(`testResultsAndAnswersEx ${name} ${one} ${other} => result ${result}`)
  return result
}

/** Whether the phone runs that system, whose name counts in capital and small letters alike. */
export function isOfSystem({ options }: EligibilityDecision, name = ''): boolean {
  const os = name.toLowerCase()
  if (!['android', 'ios'].includes(os)) warnOnce(`There is no OS "${name}"`)
  return options.os === os
}

/** `IMEI:skipped`, or kinds of check that must all have passed or all have failed: `IMEI:blacklist;fmip:pass`. */
function imeiTerm(decision: EligibilityDecision, one?: string, other?: string): boolean {
  if (!one) {
    log('the term "IMEI" does not say what it expects')
    return false
  }
  if (one === 'skipped' || one === 'notSkipped') return imeiMeets(decision, one)
  const kinds = Object.values(DeviceCheckKind).filter(kind => one.split(';').includes(kind))
  const hasVerdict = other === 'pass' || other === 'fail'
  return imeiMeets(decision, Object.fromEntries(hasVerdict ? kinds.map(kind => [kind, other === 'fail']) : []))
}
