import { DeviceQueryField, debugLog } from '#shared'
import { getMajorOsVersion } from '../device-facts/phone-facts.ts'
import { askOnce } from './android-requests.ts'
import type { Asking } from './asking.ts'
import { getPermissionsStillNeeded } from './missing-permissions.ts'
import { getPermissionDefinitions, type PermissionDefinition } from './permission-document.ts'

const log = debugLog('qor:apps:permissions')

/** Android 11 knows one permission for all files. */
const firstVersionWithAllFiles = 11

/** Asks for what is missing, pass by pass, and answers whether nothing is missing any more. */
export async function askOnAndroid(asking: Asking): Promise<boolean> {
  const { device, document, flowId, reporter, toolkit } = asking
  const { onStart = false, onEnd = true } = document.options.events?.deviceInfoPanel ?? {}
  const definitions = await definitionsToAsk(asking)
  let needed = await getPermissionsStillNeeded(device, definitions)
  // Not earlier: where nothing is missing, the customer must not see the home screen make room.
  toolkit.event('toggleDeviceInfoPanel', { show: onStart })
  if (needed.stillNeedsPermissions.length > 0) {
    let asksAgain = true
    while (asksAgain && needed.stillNeedsPermissions.length > 0) {
      const canAskAgain = await askOnce(asking, needed).catch(error => {
        log('Failed to request permissions, Error: ', error)
        return false
      })
      needed = await getPermissionsStillNeeded(device, definitions)
      asksAgain = canAskAgain && asking.forceAccept && !asking.isStopped()
    }
    const declined = needed.stillNeedsPermissions.map(({ id }) => id)
    reporter.logPermissionEnd(flowId, 'special', declined, without(asking.asked, declined))
  }
  toolkit.event('toggleDeviceInfoPanel', { show: onEnd })
  return needed.stillNeedsPermissions.length === 0
}

async function definitionsToAsk({ asked, device, document }: Asking): Promise<PermissionDefinition[]> {
  const definitions = getPermissionDefinitions(document, [...new Set(asked)])
  const { leaveOnlyManageExternalStoragePermission } = document.options
  if (!leaveOnlyManageExternalStoragePermission || !asked.includes('manageExternalStorage')) return definitions

  const { [DeviceQueryField.OSVersion]: version = '' } = await device.query([DeviceQueryField.OSVersion])
  if (version.length < 2 || (getMajorOsVersion(version) ?? 0) < firstVersionWithAllFiles) return definitions
  return definitions.filter(({ id }) => id !== 'externalStorage' && id !== 'writeExternalStorage')
}

function without(ids: string[], left: string[]): string[] {
  return ids.filter(id => !left.includes(id))
}
