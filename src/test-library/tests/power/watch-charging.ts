import { readFrom, type VantrelInstance } from '#device'
import { isRecord, sleep, unlessAborted } from '#shared'

export interface BatteryRecord {
  /** In percent. */
  Level: number
  Status: string
  /** A cable is plugged in. */
  UsbState: boolean
}

export async function readBattery({ api }: VantrelInstance): Promise<Partial<BatteryRecord>> {
  const answer = await readFrom(api.device.info, 'batteryInfo')
  if (!isRecord(answer)) throw new Error('The phone does not tell how its battery is')
  return answer as Partial<BatteryRecord>
}

export const isCharging = ({ Status = '' }: Partial<BatteryRecord>) => Status === 'charging' || Status === 'full'

/** Between two looks, in milliseconds. */
const lookAgain = 500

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
