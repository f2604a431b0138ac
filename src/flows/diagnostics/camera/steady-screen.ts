import { type Device, readFrom } from '#device'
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
  const { device: phone, display } = device.api.qorFramework.vantrel.api
  const set = (key: string, value: unknown) => phone.settings.set('', [{ key, value }]).promise().catch(log)
  const changed: Record<string, unknown> = {}
  const putBack = () => {
    display.hideFullscreenBackground().promise().catch(log)
    for (const [key, value] of Object.entries(changed)) void set(key, value)
  }
  const forget = whenAborted(signal, putBack)
  try {
    await unlessAborted(signal, display.showFullscreenBackground().promise())
    if (brightness !== undefined) {
      const [level, automatic] = await unlessAborted(
        signal,
        Promise.all([
          readFrom(phone.settings, 'displayScreenBrightnessLevel'),
          readFrom(phone.settings, 'displayAutoScreenBrightness'),
        ]),
      )
      changed.displayScreenBrightnessLevel = Number(level) || 50
      if (Number(automatic)) {
        changed.displayAutoScreenBrightness = automatic
        void set('displayAutoScreenBrightness', 0)
      }
      void set('displayScreenBrightnessLevel', brightness)
    }
    return await unlessAborted(signal, work())
  } finally {
    forget()
    putBack()
  }
}
