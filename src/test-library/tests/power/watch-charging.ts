import { readFrom, type VantrelInstance } from '#device'
import { isRecord, readOr, sleep, unlessAborted, within } from '#shared'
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

/** Asks again where the phone doesn't tell at once, but not for ever. */
export async function readBattery({ api }: VantrelInstance): Promise<Partial<BatteryRecord>> {
  const over = new AbortController()
  const untilTold = async (): Promise<Partial<BatteryRecord>> => {
    const answer = await readOr(undefined, () => readFrom(api.device.info, 'batteryInfo'))
    if (isRecord(answer)) return answer
    await sleep(lookAgain, over.signal)
    return untilTold()
  }
  const battery = await within(timeToTell, untilTold())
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
