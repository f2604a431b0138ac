import type { Device } from '#device'
import { readOr } from '../../toolkit/index.ts'
import { findSettingHandler } from './device-setting-handlers.ts'

/** Nothing where the phone can't tell, or takes too long. */
export function readHealthSetting(device: Device, name: string, data: unknown = null): Promise<unknown> {
  return readOr(undefined, async () => findSettingHandler(name)?.get(device, data))
}
