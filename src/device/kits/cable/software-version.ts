import { DeviceQueryField as Field } from '#shared'
import type { DeviceFacts } from '../../model/device-facts.ts'
import type { AndroidKit } from './android-kit.ts'

/** The version of a phone's software as its maker counts, where its debug bridge can be asked. */
export async function readSoftwareVersion(android: AndroidKit, property: string): Promise<DeviceFacts> {
  if (!(await android.supports(android.features.Shell))) return {}
  return { [Field.BasebandVersion]: await android.getProp(property) }
}
