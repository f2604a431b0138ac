import type { Device, DeviceFacts } from '#device'
import { namesOnePhone } from '#device/identity'
import { DeviceQueryField, debugLog } from '#shared'
import type { OutcomeNotice } from '../history/device-timeline-input.ts'
import type { FlowResultsProvider } from '../journey.ts'
import { readOr } from '../toolkit/index.ts'
import { isUnderstood, type Predicate, withoutNulls } from './configured-predicate.ts'
import { holds } from './predicate.ts'
import type { EligibilityStepResult } from './step-result.ts'

const log = debugLog('qor:apps:eligibility:decision')

/** What a predicate reads of a session in the device's timeline. */
export interface DecidingSession {
  __typename?: string
  latestOffer?: (Offer & { type?: string })[] | null
}

export interface Offer {
  minimalGrade?: { code?: string | null } | null
}

/** The result of a test of the diagnostics journey, as a word; null for a test that gave none. */
export interface DiagnosticsConclusion {
  id: string
  result: string | null
}

/** The facts of the device, which stay as long as the decision. */
export class DecisionOptions {
  readonly isManual: boolean
  /** Absent where the phone can't be asked. */
  readonly hasCellularCapability: boolean | undefined
  readonly os: 'ios' | 'android'
  readonly make: string | undefined
  hasWarranty = false
  grade: string | undefined
  private knownImei = ''
  private chosenCard: object | undefined

  constructor(device: Device, facts: DeviceFacts, hasCellularCapability: boolean | undefined) {
    this.isManual = device.isVirtual()
    this.hasCellularCapability = hasCellularCapability
    this.os = facts[DeviceQueryField.OS]?.toLowerCase() === 'ios' ? 'ios' : 'android'
    this.make = facts[DeviceQueryField.Make]?.toLowerCase()
    this.imei = facts[DeviceQueryField.IMEI] ?? ''
  }

  /** The phone's own, else the first that is set. */
  get imei(): string {
    return this.knownImei
  }

  set imei(imei: string) {
    if (namesOnePhone(imei)) this.knownImei ||= imei
  }

  /** The tile that was chosen in the redirect flow. Reading it before one was chosen fails. */
  get redirectCard(): object {
    if (!this.chosenCard) throw new Error('Card was not chosen from redirect')
    return this.chosenCard
  }

  set redirectCard(card: object | undefined) {
    this.chosenCard = card
  }
}

/**
 * Collects what a journey finds out, and answers the questions that configuration asks about it: whether to run this
 * step, show that option, call the device eligible. A journey shares one decision with its hooks and child flows.
 */
export class EligibilityDecision {
  readonly results: EligibilityStepResult[] = []
  readonly diagnosticsResults: DiagnosticsConclusion[] = []
  readonly deviceTags: string[] = []
  readonly timelineResults: DecidingSession[] = []
  /** What the customer has ordered. */
  order: OutcomeNotice | undefined

  constructor(
    readonly options: DecisionOptions,
    readonly provider: FlowResultsProvider = {},
  ) {}

  /**
   * Whether the predicate holds. The caller says what it means that none is configured and, where much depends on it, that one
   * can't be understood. Elsewhere the parts that can be still count.
   */
  makeDecision(defaultValue: boolean, written?: Predicate, { ifUnclear }: { ifUnclear?: boolean } = {}): boolean {
    const predicate = withoutNulls(written)
    if (!predicate) return defaultValue
    if (isUnderstood(predicate)) return holds(predicate, this)
    console.error(`This predicate can't be understood: ${JSON.stringify(predicate)}`)
    return ifUnclear ?? holds(predicate, this)
  }

  /** A later result of the same step is merged into the earlier one, which keeps its place. */
  addResults(results: EligibilityStepResult[]): void {
    for (const result of results) {
      const known = this.results.find(({ id }) => id === result.id)
      if (known) log(`${result.id} already exists in eligibility results, Overriding..`)
      if (known) Object.assign(known, result)
      else this.results.push(result)
    }
  }

  /** For steps that the customer goes back to. */
  forgetResults(ids: string[]): void {
    const kept = this.results.filter(({ id }) => !ids.includes(id))
    this.results.splice(0, this.results.length, ...kept)
  }

  addDeviceTags(tags: string[]): void {
    this.deviceTags.push(...tags)
  }

  addDiagnosticsResults(results: DiagnosticsConclusion[]): void {
    this.diagnosticsResults.push(...results)
  }

  addTimelineResults(session: DecidingSession): void {
    this.timelineResults.push(session)
  }

  setDeviceGrade(grade: string | undefined): void {
    this.options.grade = grade
  }

  /** Forgets what the journey found out. The facts of the device stay. */
  clean(): void {
    for (const list of [this.results, this.diagnosticsResults, this.deviceTags, this.timelineResults]) list.length = 0
    this.order = undefined
  }
}

/** Starts a journey's decision with the facts of the device and the results of the flows that ran before. */
export async function createEligibilityDecision(
  device: Device,
  provider?: FlowResultsProvider,
): Promise<EligibilityDecision> {
  const { OS, Make, IMEI } = DeviceQueryField
  const [facts, hasCellularCapability] = await Promise.all([
    readOr<DeviceFacts, DeviceFacts>({}, () => device.query([OS, Make, IMEI])),
    askForCellular(device),
  ])
  return new EligibilityDecision(new DecisionOptions(device, facts, hasCellularCapability), provider)
}

async function askForCellular(device: Device): Promise<boolean | undefined> {
  const { connectivity } = device.api.qorFramework.vantrel?.api ?? {}
  return connectivity && readOr(false, () => connectivity.hasCellularCapability())
}
