import { type Device, readFrom } from '#device'
import { isRecord } from '#shared'
import { phone } from './reading.ts'

/** Whether the app may change the settings that Android guards best, such as power saving. */
export async function hasSecureSettingsPermission(device: Device): Promise<boolean> {
  const permissions = await readFrom(phone(device).device.settings, 'getPermissionData')
  return isRecord(permissions) && Boolean(permissions.hasSystemSecureSettingsPermissions)
}
