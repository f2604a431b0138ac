import { apiRoot, type Device, readFrom } from '#device'
import { DeviceLockKind, DeviceQueryField, within } from '#shared'
import { createFlowLogger, DataStoreDomain, getFromDataStoreCache } from '../../toolkit/index.ts'
import { type Blocker, type BlockerCheck, type BlockerOptions, createBlocker } from './blocker.ts'

/** How long a phone may take over an answer, in milliseconds. One that is silent, as off its cable, counts as locked. */
const patience = 5000

/** What was found out about the lock once counts for one check. After that it may be another phone. */
let isStoredLockUsed = false

const isFmipLocked: BlockerCheck = async (device, { imei, tetheredDevice }) => {
  const log = createFlowLogger('blockView:fmip')
  if (tetheredDevice) {
    const { apple } = device.api
    const { [DeviceQueryField.AppleFMIPEnabled]: isOn } = await device.query([DeviceQueryField.AppleFMIPEnabled])
    return isOn ?? (await apple?.supports(apple.features.Query)) ?? false
  }
  const os = await systemOf(device, log.log)
  if (os !== 'ios') return os === undefined
  if (!imei) throw new Error("can't call FMIP blocker without IMEI")
  const stored = await getFromDataStoreCache(device, DataStoreDomain.Fmip, 'FMIP')
  if (stored !== undefined && !isStoredLockUsed) {
    isStoredLockUsed = true
    return stored === 'true'
  }
  try {
    return await apiRoot.api.deviceManager.defaultDevice.api.qorCloud.isFmipLock(imei)
  } catch {
    log.log('received error in fmip blockView, assuming device is locked!')
    return true
  }
}

const isFrpLocked: BlockerCheck = async (device, options) => {
  const os = await systemOf(device, createFlowLogger('blockView:frp').log)
  if (os === undefined || os === 'ios') return os === undefined
  if (options.noFramework?.android) {
    const { [DeviceQueryField.GoogleFRPEnabled]: isOn } = await device.query([DeviceQueryField.GoogleFRPEnabled])
    return isOn ?? !device.isDefaultDevice()
  }
  // A phone that answers without a value has no such lock.
  return askPhone(device, options, async api => Boolean(await readFrom(api.device.settings, 'systemResetLock')))
}

async function systemOf(device: Device, log: (line: string) => void): Promise<string | undefined> {
  const facts = await within(patience, device.query([DeviceQueryField.OS]))
  if (!facts) log('failed to query device os, device might disconnected, assuming device is locked')
  return facts && (facts[DeviceQueryField.OS] ?? '').toLowerCase()
}

const hasScreenLock: BlockerCheck = (device, options) =>
  askPhone(device, options, ({ security }) => security.isLockScreenSecured())

const hasCards: BlockerCheck = async (device, options) => {
  const log = createFlowLogger('blockView:cards')
  try {
    if (!(await usesFramework(device, options))) return true
    const { connectivity, storage } = device.api.qorFramework.vantrel.api
    const os = await systemOf(device, log.log)
    const hasSdCard = os === 'android' && (await storage.isSDCardPresent())
    const { simStatus = [] } = await connectivity.getMobileConnectionInfo()
    const sim = simStatus.find(({ simInserted }) => simInserted)
    log.log(`simPresent: ${JSON.stringify(sim)}, sdCardPresent: ${hasSdCard}`)
    return sim !== undefined || hasSdCard
  } catch (error) {
    log.log(`cardsPresent error ${error}`)
    return true
  }
}

/** What only phones of Samsung's have. */
const ofSamsung =
  (ask: (device: Device) => PromiseLike<unknown>): BlockerCheck =>
  async device => {
    const { [DeviceQueryField.Make]: make = '' } = await device.query([DeviceQueryField.Make])
    if (make.toLowerCase() !== 'samsung' || !(await usesFramework(device, {}))) return false
    return Boolean(await ask(device))
  }

const packageManagerOf = (device: Device) => device.api.qorFramework.vantrel.api.packageManager
const hasKnox = ofSamsung(async device => packageManagerOf(device).isKnoxEnabled())
const hasSamsungAccount = ofSamsung(async device => {
  try {
    return await packageManagerOf(device).isSamsungAccountExists()
  } catch {
    return false
  }
})

async function askPhone(
  device: Device,
  options: BlockerOptions,
  ask: (api: Device['api']['qorFramework']['vantrel']['api']) => Promise<boolean>,
): Promise<boolean> {
  try {
    await usesFramework(device, options)
    return (await within(patience, ask(device.api.qorFramework.vantrel.api))) ?? true
  } catch {
    return true
  }
}

/** Makes sure that the phone's framework runs. False where the phone does without. */
async function usesFramework(device: Device, { noFramework }: Pick<BlockerOptions, 'noFramework'>): Promise<boolean> {
  const { qorFramework } = device.api
  if (noFramework) {
    const { [DeviceQueryField.OS]: os = '' } = await device.query([DeviceQueryField.OS])
    if (noFramework[os.toLowerCase() as keyof typeof noFramework]) return false
  }
  if (!(await qorFramework.supports(qorFramework.features.EnsureFramework))) return false
  await qorFramework.ensureFrameworkReady().promise()
  return true
}

const blocker =
  (check: BlockerCheck, interval: number) =>
  (device: Device, options: BlockerOptions): Blocker =>
    createBlocker(check, interval, device, options)

/** What can stand in the way, by the name that configuration gives it. */
export const blockerRegistry: Readonly<Record<string, ReturnType<typeof blocker> | undefined>> = {
  [DeviceLockKind.FMIP]: blocker(isFmipLocked, 5000),
  [DeviceLockKind.FRP]: blocker(isFrpLocked, 2000),
  [DeviceLockKind.PinLock]: blocker(hasScreenLock, 500),
  [DeviceLockKind.Cards]: blocker(hasCards, 4000),
  [DeviceLockKind.Knox]: blocker(hasKnox, 2000),
  [DeviceLockKind.SamsungLock]: blocker(hasSamsungAccount, 2000),
}
