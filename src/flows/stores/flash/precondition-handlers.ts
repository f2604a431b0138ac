import type { Device, StorageUsage, VantrelInstance } from '#device'
import { conditionHolds, DeviceMode, debugLog, DeviceQueryField as Fact, PreconditionName as Name } from '#shared'
import { modeOnCable } from '../../toolkit/index.ts'
import { flashersByMake } from './flashers.ts'
import { testRomAvailable } from './rom-available.ts'
import type { RomStores } from './rom-matching.ts'

export interface HandlerContext {
  device: Device
  stores: RomStores
  /** The system that was chosen, if one was. */
  romResourceUri?: string | undefined
  vantrel: VantrelInstance
  /** Aborts when nobody waits for the answer any more. */
  signal?: AbortSignal | undefined
}

/** Checks whether something holds on a phone. */
export interface PreconditionHandler {
  id: string
  /** False until it holds. */
  test(context: HandlerContext, value: unknown): Promise<unknown>
}

const gigabyte = 1024 ** 3

/** Texts that a configured value holds, one or several, in any letter case. */
const isAmong = (value: unknown, text = '') =>
  [value].flat().some(each => String(each).toLowerCase() === text.toLowerCase())

type Test = PreconditionHandler['test']

const tests: Record<Exclude<Name, Name.RomAvailable>, Test> = {
  /** In percent. */
  [Name.MinBatteryLevel]: async ({ device }, value) => {
    const { [Fact.BatteryLevel]: level } = await device.query([Fact.BatteryLevel])
    return level !== undefined && Number(level) >= Number(value)
  },
  /** A condition on the phone's version, such as "value.split('/')[0] >= 12". */
  [Name.OsVersion]: async ({ device }, condition) => {
    const { [Fact.OSVersion]: value } = await device.query([Fact.OSVersion])
    return typeof condition === 'string' && conditionHolds(condition, { value })
  },
  /** Without any, the makes whose phones this computer can work on. */
  [Name.DeviceMake]: async ({ device }, makes = Object.keys(flashersByMake)) => {
    const { [Fact.Make]: make } = await device.query([Fact.Make])
    return isAmong(makes, make)
  },
  /** Without any, the models that there are systems for. */
  [Name.DeviceModel]: async ({ device, stores }, models) => {
    if (models === undefined) return Object.keys(stores.romsStoreConfiguration?.metadata ?? {}).length > 0
    const { [Fact.Model]: model } = await device.query([Fact.Model])
    return isAmong(models, model)
  },
  /** A phone that is locked to its owner's account asks for that account afterwards. */
  [Name.SystemLock]: async ({ device }) => {
    const locks = [Fact.GoogleFRPEnabled, Fact.SamsungReactivationLockEnabled, Fact.AppleFMIPEnabled] as const
    const facts = await device.query([...locks, Fact.IsRecoveryMode])
    const answers = locks.map(lock => facts[lock])
    // One that waits for a system can't tell.
    const isNormal = modeOnCable(device, facts) === DeviceMode.Normal
    return !answers.includes(true) && (answers.includes(false) || !isNormal)
  },
  /** On the phone, in gigabytes. */
  [Name.StorageAvailable]: async ({ device }, value) => {
    const { [Fact.FreeStorageSpace]: free } = await device.query([Fact.FreeStorageSpace])
    return free !== undefined && Number(free) >= Number(value ?? 0) * gigabyte
  },
  /** On the computer, in gigabytes, where it keeps what it downloads. */
  [Name.LocalStorageAvailable]: async ({ vantrel: { api } }, value) => {
    const usage = await api.storage.getStorageUsageByPath(await api.lrm.getDownloadPath())
    return (usage as StorageUsage).free >= Number(value ?? 0) * gigabyte
  },
  [Name.DeviceAvailable]: async ({ device }) => {
    const { [Fact.OS]: os } = await device.query([Fact.OS])
    return Boolean(os)
  },
  [Name.Dummy]: async () => true,
  [Name.USB2Connection]: async ({ device }) => !device.isConnectedViaUsb3,
}

/** Developer logs that go by another name than their handler. */
const namespaces: Partial<Record<string, string>> = {
  [Name.LocalStorageAvailable]: 'storageAvailable',
  [Name.USB2Connection]: 'usb2connection',
}

/** What can be asked of a phone before its system is touched, by the type that configuration names. */
export const preconditionHandlers: Record<string, PreconditionHandler> = {
  ...Object.fromEntries(
    Object.entries(tests).map(([id, test]) => {
      const log = debugLog(`qor:flows:flash:handlers:preconditions:${namespaces[id] ?? id}`)
      const run: Test = async (context, value) => {
        const outcome = await test(context, value)
        log('%s: %o', id, outcome)
        return outcome
      }
      return [id, { id, test: run }]
    }),
  ),
  [Name.RomAvailable]: { id: Name.RomAvailable, test: testRomAvailable },
}
