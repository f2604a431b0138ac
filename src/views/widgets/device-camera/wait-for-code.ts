import { debugLog, loadBarcodeDetector, sleep } from '#shared'

const log = debugLog('qor:views:detectQr')
/** Between two looks, in milliseconds. */
const pause = 300
const errorsAllowed = 20

/** Looks for a code with exactly this text before the camera. Whether it came before the signal aborted. */
export async function waitForCode(video: HTMLVideoElement, text: string, signal: AbortSignal): Promise<boolean> {
  const Detector = await loadBarcodeDetector()
  const reader = new Detector({ formats: ['qr_code'] })
  for (let errors = 0; !signal.aborted && errors < errorsAllowed; ) {
    try {
      const codes = await reader.detect(video)
      if (signal.aborted) break
      if (codes.some(({ rawValue }) => rawValue === text)) return true
    } catch (error) {
      errors += 1
      log('(detectQr) Received Error of reader: %O', error)
    }
    await sleep(pause)
  }
  return false
}
