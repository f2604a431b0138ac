import { readFrom, type VantrelInstance } from '#device'

/** The screen's brightness among the phone's settings, for a test that borrows it. */
export const brightnessOf = ({ api }: VantrelInstance, wanted: number | undefined) => ({
  name: 'the brightness',
  read: async () => Number(await readFrom(api.device.settings, 'displayScreenBrightnessLevel')),
  write: (value: number) => api.device.settings.set('', [{ key: 'displayScreenBrightnessLevel', value }]).promise(),
  wanted,
})
