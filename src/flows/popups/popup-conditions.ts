import type { Device } from '#device'
import { DeviceQueryField, debugLog, EligibilityResult, isNowBetween, sleep } from '#shared'
import { homeReadings } from '../health/settings/home-readings.ts'
import type { FlowResultsProvider } from '../journey.ts'
import {
  configurationDomainNames,
  DockyraStorageKey,
  getDeviceLanguage,
  getDeviceStore,
  readSimNetworkInfo,
} from '../toolkit/index.ts'
import { createDomainStorage, type DomainStorage } from './domain-storage.ts'
import type { DateRange, PopupCondition, PopupConfig } from './popup-document.ts'
import { createPopupReporter } from './popup-reporter.ts'

const log = debugLog('qor:apps:flows:popup:conditions')

type Texts = string | readonly string[] | undefined

/** Whether the two have a text in common, whatever its letter case. */
export function matchesAny(wanted: Texts, actual: Texts): boolean {
  const actualTexts = listOf(actual)
  return listOf(wanted).some(text => actualTexts.includes(text))
}

const listOf = (texts: Texts = []) => [texts].flat().map(text => text.toLowerCase())

/** A longer timer would go off at once. */
const longestTimer = 2 ** 31 - 1

/** What a condition is judged by. */
interface Judged {
  condition: PopupCondition
  device: Device
  /** Results of the journeys before. */
  provider?: FlowResultsProvider | undefined
  /** What the phone remembers of the customer's use of the app. */
  storage: DomainStorage
  /** False judges by what is so now, where a page waits for the answer. */
  mayWait?: boolean | undefined
}

/** Facts about the phone, the customer's use of the app and the last journey, by the names that conditions have for them. */
export const popupConditionEvaluators = {
  async carrier({ condition: { carrier }, device }: Judged): Promise<boolean> {
    const { sim_slot_0, sim_slot_1, sim_slot_2 } = await readSimNetworkInfo(device)
    return matchesAny(
      carrier,
      [sim_slot_0, sim_slot_1, sim_slot_2].map(slot => slot?.carrier_name ?? ''),
    )
  },
  make: async ({ condition: { make }, device }: Judged) => matchesAny(make, await readFact(device, 'Make', 'make')),
  model: async ({ condition: { model }, device }: Judged) =>
    matchesAny(model, await readFact(device, 'Model', 'model')),
  os: async ({ condition: { os }, device }: Judged) => matchesAny(os, await readFact(device, 'OS', 'os')),
  language: async ({ condition: { language }, device }: Judged) =>
    matchesAny(language, await getDeviceLanguage(device)),
  dates: async ({ condition: { dates } }: Judged) => isValidPopupDateRange(dates),

  /** Waits until the app has been known for so long, and is met then. */
  async displayAfterCertainTime({ condition, storage, mayWait = true }: Judged): Promise<boolean> {
    const { displayAfterCertainTime = 0 } = condition
    const known = await storage.get(DockyraStorageKey.AppLaunchedDateTime)
    const firstLaunch = known ? String(known) : new Date().toISOString()
    if (!known) await storage.set(DockyraStorageKey.AppLaunchedDateTime, firstLaunch)
    const remaining = Date.parse(firstLaunch) + displayAfterCertainTime * 1000 - Date.now()
    if (remaining > 0 && !mayWait) return false
    await sleep(Math.min(Math.max(remaining, 0), longestTimer))
    return true
  },

  /** Without a journey before it, there is nothing that speaks against the phone. */
  async eligibleForTradein({ provider }: Judged): Promise<boolean> {
    if (!provider) return true
    const { eligibility } = (provider.main?.data ?? {}) as { eligibility?: EligibilityResult }
    return eligibility === EligibilityResult.Eligible || eligibility === EligibilityResult.EligibleWithScreenDamage
  },
  diagnosticsNewUser: async ({ storage }: Judged) => (await readCount(storage, DockyraStorageKey.RunCount)) === 1,
  async diagnosticsReturnUser({ storage }: Judged): Promise<boolean> {
    const runs = await readCount(storage, DockyraStorageKey.RunCount)
    return runs >= 1 && (await readCount(storage, DockyraStorageKey.AcceptedPermissions)) === 0
  },
  async returnUserMissingPermissions(judged: Judged): Promise<boolean> {
    const testsRun = await readCount(judged.storage, DockyraStorageKey.TestsRun)
    return testsRun >= 1 && popupConditionEvaluators.diagnosticsReturnUser(judged)
  },

  isUpToDate: ({ device }: Judged) => homeReadings.isUpToDate.get(device),
  /** The setting of that name tells the opposite: that there is an update. */
  appUpToDate: async () => !(await homeReadings.appUpToDate.get()),
}

/** The attributes that every condition may have, in the order in which they are judged, and the type that each stands for. */
const attributes = [
  ['carrier', 'carrier'],
  ['make', 'make'],
  ['model', 'model'],
  ['os', 'os'],
  ['language', 'language'],
  ['dates', 'date'],
  ['displayAfterCertainTime', 'immediate'],
] as const

/** Types that name a fact which no attribute of the condition tells. */
const factTypes = [
  'carrier',
  'eligibleForTradein',
  'diagnosticsNewUser',
  'diagnosticsReturnUser',
  'returnUserMissingPermissions',
  'isUpToDate',
  'appUpToDate',
] as const

/** What finds out whether the fact is so that this type names; nothing for any other type. */
export function getPopupConditionEvaluator(type: string): ((judged: Judged) => Promise<boolean>) | undefined {
  const fact = factTypes.find(each => each === type)
  return fact && popupConditionEvaluators[fact]
}

/** Judges a condition by what it says of the phone and the date, and records that it was judged. */
export async function matchPopupCondition({
  popup,
  device,
  mayWait,
}: { popup: PopupConfig } & Pick<Judged, 'device' | 'mayWait'>): Promise<boolean> {
  const { id, condition: configured } = popup
  createPopupReporter().popupConditions(id, configured)
  const { type } = configured
  const condition = type === 'immediate' ? { displayAfterCertainTime: 0, ...configured } : configured
  if (!type) log('Type is missing or undefined')
  if (!type || type === 'always') return type === 'always'

  const judged = { condition, device, mayWait, storage: createDomainStorage(configurationDomainNames.home) }
  const answers: boolean[] = []
  for (const [name, ownType] of attributes) {
    if ((condition[name] ?? '') === '') continue
    const isMet = await popupConditionEvaluators[name](judged)
    if (type === ownType) return isMet
    answers.push(isMet)
  }
  if (type === 'and') return answers.every(Boolean)
  return type === 'or' && answers.some(Boolean)
}

/**
 * Whether the pop-up may come: when its condition matches, or else when the fact that its type names is so. A pop-up that
 * is judged by such a fact then rests for the days that it configures.
 */
export async function evaluatePopupCondition(judged: Omit<Judged, 'condition'> & { popup: PopupConfig }) {
  const { popup, storage } = judged
  const { type = '', reshowDaysInterval } = popup.condition
  if (await matchPopupCondition(judged)) return true
  const evaluate = getPopupConditionEvaluator(type)
  if (!evaluate) return false
  if (reshowDaysInterval) {
    await storage.set(popup.id, new Date(Date.now() + reshowDaysInterval * 24 * 3600 * 1000).toISOString())
  }
  return evaluate({ ...judged, condition: popup.condition })
}

/** Whether now lies in the range, or in one of them. */
export function isValidPopupDateRange(dates: DateRange | DateRange[] = []): boolean {
  return [dates].flat().some(({ startDate, endDate }) => isNowBetween(startDate, endDate))
}

/** What the phone says of itself, or else what is known of it. */
async function readFact(device: Device, field: 'Make' | 'Model' | 'OS', known: 'make' | 'model' | 'os') {
  const { [DeviceQueryField[field]]: fact } = await device.query([DeviceQueryField[field]])
  return fact || (await getDeviceStore(device))[known]
}

async function readCount(storage: DomainStorage, key: DockyraStorageKey): Promise<number> {
  return Number((await storage.get(key)) ?? 0)
}
