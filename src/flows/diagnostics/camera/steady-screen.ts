import type { Device } from '#device'
import { borrowSettings } from '#device/borrowing'
import { debugLog, unlessAborted, whenAborted } from '#shared'

const log = debugLog('qor:flows:test:relTest')

/**
 * Keeps a phone's screen plain, and at that brightness if one is given, while it is photographed. Afterwards it is as it was,
 * however the work ends. Nobody holds a device that is not really there before the camera.
 */
export async function withSteadyScreen<Result>(
  device: Device,
  brightness: number | undefined,
  signal: AbortSignal,
  work: () => Promise<Result>,
): Promise<Result> {
  if (device.isVirtual()) return work()
  const { vantrel } = device.api.qorFramework
  const { display } = vantrel.api
  const putBack = new AbortController()
  whenAborted(putBack.signal, () => void display.hideFullscreenBackground().promise().catch(log))
  const forget = whenAborted(signal, () => putBack.abort())
  try {
    await unlessAborted(signal, display.showFullscreenBackground().promise())
    if (brightness !== undefined) {
      const wanted = { displayAutoScreenBrightness: 0, displayScreenBrightnessLevel: brightness }
      whenAborted(putBack.signal, borrowSettings(vantrel, wanted))
    }
    return await unlessAborted(signal, work())
  } finally {
    forget()
    putBack.abort()
  }
}
