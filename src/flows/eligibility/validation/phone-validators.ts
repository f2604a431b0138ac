/*
 * Takes a phone's battery and parts readings once, in parallel, and returns synchronous checks
 * that judge them by a step's parameters. The keys of the returned object are the check types that
 * a step's validations name, so renaming one turns that check into an unheard-of type. Apple's
 * readings may fail singly and are then just absent, while a failing device query rejects the
 * whole group.
 */
import { BatteryHealth, type Device } from '#device'
import { CheckStatus, DeviceQueryField, debugLog } from '#shared'
import { readOr } from '../../toolkit/index.ts'

/** What one check found out about the phone. */
export interface CheckResult {
  result: CheckStatus
  /**
   * Goes into the phone's history as a string, except that an Unknown result is told there as -1.
   */
  value?: unknown
  reportString?: string | undefined
}

export type PhoneCheck = (parameters: Record<string, unknown>) => CheckResult

/** Checks that go by the same readings of the phone, by their names. */
export type ValidatorGroup = (device: Device) => Promise<Record<string, PhoneCheck>>

/**
 * Both bounds are inclusive, and a missing one leaves its side open.
 */
interface Range {
  min?: number
  max?: number
}

interface CycleRules {
  cycleThresholds?: { low: number; high: number }
  minimumRatio?: number
  reportNames?: Record<string, string>
}

const statusOf = (isPassed: boolean) => (isPassed ? CheckStatus.Pass : CheckStatus.Fail)

const soundStates: BatteryHealth[] = [BatteryHealth.Unknown, BatteryHealth.Cold, BatteryHealth.Good]

/** The battery's state, as the phone and its maker tell it. */
export const batteryDetailsValidator: ValidatorGroup = async device => {
  const [stats, isIos, apple] = await Promise.all([
    // Of a phone that runs no app of ours only the cable tells.
    readOr(undefined, () => device.api.qorFramework.vantrel.api.power.getAllBatteryStats()),
    runsIos(device),
    appleInformation(device),
  ])
  // Binds one reading now and takes its limits later: 30 with min 0 and max 45 passes, 46 fails.
  // On iOS, or without a reading, the answer is Unknown.
  const within =
    (value: number | undefined): PhoneCheck =>
    ({ min = Number.NEGATIVE_INFINITY, max = Number.POSITIVE_INFINITY }: Range) =>
      isIos || value === undefined
        ? { result: CheckStatus.Unknown, value: -1 }
        : { result: statusOf(min <= value && value <= max), value }
  return {
    health() {
      // Without stats the health counts as Unknown, which is among the sound states, so the check
      // passes.
      const value = soundStates.includes(stats?.health ?? BatteryHealth.Unknown)
      return { result: statusOf(value), value }
    },
    temperature: within(stats?.temperature),
    voltage: within(stats?.voltage),
    chargingCycles({ cycleThresholds, minimumRatio = 0, reportNames = {} }: CycleRules) {
      const battery = isIos ? apple.battery : undefined
      if (!battery) {
        const value = { cycleCount: -1, designCapacity: -1, maxCapacity: -1, ratio: -1 }
        return { result: CheckStatus.Unknown, reportString: reportNames.unknown, value }
      }
      // The ratio is in percent, like minimumRatio: 2700 of 3000 gives 90.
      const value = { ...battery, ratio: (battery.maxCapacity / battery.designCapacity) * 100 }
      // Without thresholds both limits are 0, so a single cycle already makes the battery faulty.
      const { low = 0, high = 0 } = cycleThresholds ?? {}
      if (value.cycleCount <= low && value.ratio >= minimumRatio) {
        return { result: CheckStatus.Pass, reportString: reportNames.cycleGood, value }
      }
      // With low 500, high 800 and minimumRatio 80, 400 cycles at 75 percent break the capacity
      // rule, 600 cycles the cycle rule whatever the ratio, and 900 are faulty.
      const problem =
        value.cycleCount <= low
          ? 'cycleNotOptimalCapacityExceeded'
          : value.cycleCount <= high
            ? 'cycleNotOptimalCyclesExceeded'
            : 'faulty'
      return { result: CheckStatus.Fail, reportString: reportNames[problem], value }
    },
  }
}

/** Answers by which a part is not its maker's own. */
export enum GenuinePartResult {
  Fail = 'Fail',
  Unknown = 'Unknown',
  Invalid = 'Invalid',
}

/**
 * A missing answer is none of the enum's values, so it doesn't count as foreign.
 */
const isForeign = (answer: unknown) => Object.values<unknown>(GenuinePartResult).includes(answer)

/** Whether an iPhone's parts are its maker's own. */
export const genuinePartsValidator: ValidatorGroup = async device => {
  const log = debugLog('qor:apps:genuinePart')
  const { Model } = DeviceQueryField
  const [{ [Model]: model = '' }, isIos, { parts }] = await Promise.all([
    device.query([Model]),
    runsIos(device),
    appleInformation(device),
  ])
  const isIphone = model.includes('iPhone')
  log('model', model, ' isApple:', isIos, ' isIphone:', isIphone, ' iosGenuinePartsInfo:', JSON.stringify(parts))
  return {
    genuineParts({ ignoreModels = [] }: { ignoreModels?: string[] }) {
      if (!isIos || !parts || ignoreModels.includes(model)) return { result: CheckStatus.Unknown }
      const { appleAuthCPAID, appleAuthCPRelay, appleH13CamIn } = parts
      const hasForeignPart = isForeign(appleAuthCPAID) || isForeign(appleAuthCPRelay)
      // A foreign camera answer counts against iPhones only.
      if (hasForeignPart || (isIphone && isForeign(appleH13CamIn))) {
        log(`Fail due to ${hasForeignPart ? 'appleAuthCPAID appleAuthCPRelay' : 'appleH13CamIn'}`)
        return { result: CheckStatus.Fail }
      }
      // With nothing foreign found, one 'Pass' is enough; without it the parts stay unknown.
      const isKnown = [appleAuthCPAID, appleAuthCPRelay, appleH13CamIn].includes('Pass')
      return { result: isKnown ? CheckStatus.Pass : CheckStatus.Unknown }
    },
  }
}

async function runsIos(device: Device): Promise<boolean> {
  const { OS } = DeviceQueryField
  return (await device.query([OS]))[OS]?.toLowerCase() === 'ios'
}

interface AppleInformation {
  battery?: { cycleCount: number; designCapacity: number; maxCapacity: number }
  parts?: { appleAuthCPAID?: string; appleAuthCPRelay?: string; appleH13CamIn?: string }
}

/** What only a store's computer can read from an iPhone. */
async function appleInformation({ api: { apple } }: Device): Promise<AppleInformation> {
  // Settled one by one, so that a failed battery reading doesn't cost the parts reading. Without
  // the apple API both are undefined and left out.
  const [battery, parts] = await Promise.allSettled([apple?.getBatteryInfo(), apple?.getGenuinePartsInfo()])
  return {
    ...(battery.status === 'fulfilled' && battery.value && { battery: battery.value }),
    ...(parts.status === 'fulfilled' && parts.value && { parts: parts.value }),
  }
}
