import { toClientError } from '../coded-error.ts'
import { clientOf } from '../service-client.ts'
import { type HidPhysicalKey, hid } from '../services/hid.ts'

const { listenToKeyPress, ...requests } = hid.requests

export class HidClient extends clientOf({ ...hid, requests }) {
  listenToKeyPress(physicalKeys: HidPhysicalKey[], durationMs?: number, triggerPowerWhenAppOnBg?: boolean) {
    const listening = this.send(listenToKeyPress, physicalKeys, durationMs, triggerPowerWhenAppOnBg)
    return listening.middlewareError((next, error) => next(toClientError(messageOf(error))))
  }

  /** Whether a device's handles reach this service. */
  static isFunctional(handles: Record<string, unknown>): boolean {
    return 'hid' in handles
  }
}

function messageOf(error: unknown): string {
  if (typeof error === 'string') return error
  const message = (error as { message?: unknown } | undefined)?.message
  return typeof message === 'string' ? message : 'Unknown error'
}
