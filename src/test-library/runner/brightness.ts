import type { VantrelInstance } from '#device'
import { borrowSettings } from '#device/borrowing'
import type { BrightnessRequest } from '../registry/test-params.ts'

/** Gives the screen the brightness that a test needs. Returns the way to put back what was there before. */
export function applyBrightness(vantrel: VantrelInstance, wanted: BrightnessRequest | undefined): () => void {
  if (!wanted) return () => {}
  const { autoBrightness, level } = wanted
  return borrowSettings(vantrel, {
    autoBrightness: typeof autoBrightness === 'boolean' ? autoBrightness : undefined,
    brightness: typeof level === 'number' ? level : undefined,
  })
}
