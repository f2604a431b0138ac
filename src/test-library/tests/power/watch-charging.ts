import { readFrom, type VantrelInstance } from '#device'
import { deferred, isRecord, readOr, sleep, unlessAborted, within } from '#shared'
import { timeToTell } from '../../widgets/index.ts'

export interface BatteryRecord {
  /** In percent. */
  Level: number
  Status: string
  /** A cable is plugged in. */
  UsbState: boolean
}

/** Between two looks, in milliseconds. */
const lookAgain = 500

/** Asks again where the phone doesn't tell at once, but not for ever. The first answer counts, however late it is. */
export async function readBattery({ api }: VantrelInstance): Promise<Partial<BatteryRecord>> {
  const told = deferred<Partial<BatteryRecord>>()
  const over = new AbortController()
  const look = async () => {
    const answer = await readFrom(api.device.info, 'batteryInfo')
    if (isRecord(answer)) told.resolve(answer)
  }
  const lookOn = async () => {
    while (!over.signal.aborted) {
      await readOr(undefined, look)
      await sleep(lookAgain, over.signal)
    }
  }
  void lookOn()
  const battery = await within(timeToTell, told.promise)
  over.abort()
  if (!battery) throw new Error('The phone does not tell how its battery is')
  return battery
}

export const isCharging = ({ Status = '' }: Partial<BatteryRecord>) => Status === 'charging' || Status === 'full'

/** Tells whether the phone charges: at first, and whenever that changes, until the signal aborts. */
export async function watchCharging(
  read: () => Promise<boolean>,
  signal: AbortSignal,
  tell: (charges: boolean, isFirst: boolean) => void,
  /** After each look. */
  onLook?: () => Promise<void>,
): Promise<void> {
  let last: boolean | undefined
  while (!signal.aborted) {
    const charges = await unlessAborted(signal, read())
    if (charges !== last) tell(charges, last === undefined)
    last = charges
    if (onLook) await unlessAborted(signal, onLook())
    await sleep(lookAgain, signal)
  }
}
