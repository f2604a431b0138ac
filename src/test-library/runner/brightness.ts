import type { VantrelInstance } from '#device'
import type { BrightnessRequest } from '../registry/test-params.ts'
import { borrowSettings } from '../widgets/borrow-settings.ts'

/** Gives the screen the brightness that a test needs. Returns the way to put back what was there before. */
export function applyBrightness({ api }: VantrelInstance, wanted: BrightnessRequest | undefined): () => void {
  if (!wanted) return () => {}
  const { display } = api
  return borrowSettings(
    {
      name: 'automatic brightness',
      read: () => display.getAutoBrightnessState(),
      write: (isOn: boolean) => display.setAutoBrightnessState(isOn),
      wanted: typeof wanted.autoBrightness === 'boolean' ? wanted.autoBrightness : undefined,
    },
    {
      name: 'the brightness',
      read: () => display.getScreenBrightnessLevel(),
      write: (percent: number) => display.setScreenBrightnessLevel(percent),
      wanted: typeof wanted.level === 'number' ? wanted.level : undefined,
    },
  )
}
