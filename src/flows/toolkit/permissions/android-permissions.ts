import { DeviceRequestControlExecuteCodesAssertPermissions as RequestCode } from '#native'
import { DeviceQueryField, debugLog } from '#shared'
import { getMajorOsVersion } from '../device-facts/phone-facts.ts'
import type { Asking } from './asking.ts'
import { assertPermissionsOnDevice } from './assert-permissions.ts'
import { getPermissionsStillNeeded, type MissingPermission } from './missing-permissions.ts'
import { getPermissionDefinitions, type PermissionDefinition } from './permission-document.ts'
import { type SpecialPermissionType, specialKinds } from './permission-kinds.ts'
import { explainPermissions, groupEntries, offerSettings, offerSpecialPermission } from './permission-screens.ts'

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

interface Needed {
  stillNeedsPermissions: MissingPermission[]
  hasNeverAskAgain: boolean
}

/** One pass over everything that is missing. False when asking once more would be no use, or unwelcome. */
async function askOnce(asking: Asking, { stillNeedsPermissions, hasNeverAskAgain }: Needed): Promise<boolean> {
  const runtime = stillNeedsPermissions.filter(({ type }) => type === 'runtime')
  let canAskAgain = true
  if (runtime.length > 0 && hasNeverAskAgain) canAskAgain = await sendToSettings(asking, runtime)
  else if (runtime.length > 0 && !(await askForRuntimePermissions(asking, runtime))) return false

  for (const type of Object.keys(specialKinds) as SpecialPermissionType[]) {
    const missing = stillNeedsPermissions.find(definition => definition.type === type)
    if (missing && !asking.isStopped()) await askForSpecialPermission(asking, missing, type)
  }
  return canAskAgain
}

async function sendToSettings(asking: Asking, missing: MissingPermission[]): Promise<boolean> {
  if (asking.document.options.askPermissionsWithoutUserInterface) return false
  const accepted = await offerSettings(asking, groupEntries(asking, missing), 'android')
  log(`openAppPermissionsScreen optionSelected: ${accepted ? 'continue' : 'cancel'}`)
  if (accepted) await asking.device.api.qorFramework.vantrel.api.device.control.execute('', 'openAppSettings').promise()
  return accepted
}

async function askForRuntimePermissions(asking: Asking, missing: MissingPermission[]): Promise<boolean> {
  const { asked, document, flowId, reporter } = asking
  const { askPermissionsWithoutUserInterface } = document.options
  if (!askPermissionsWithoutUserInterface && !(await explainPermissions(asking, groupEntries(asking, missing)))) {
    return false
  }
  reporter.logPermissionStart(flowId, 'dangerous', asked)
  const requirePermissions = missing.map(({ permissionsCode }) => permissionsCode)
  await askPhone(asking, { permissionType: RequestCode.RUNTIME, requirePermissions })
  return true
}

async function askForSpecialPermission(asking: Asking, missing: MissingPermission, type: SpecialPermissionType) {
  if (!(await offerSpecialPermission(asking, missing))) return
  const { asked, flowId, reporter, toolkit } = asking
  reporter.logPermissionStart(flowId, type === 'wifiDirect' ? 'dangerous' : 'special', asked)
  const kind = specialKinds[type]
  const texts = (keys: string[]) => keys.map(key => String(toolkit.tx(key)))
  await askPhone(asking, {
    permissionType: kind.code,
    requirePermissions: [],
    instructions: texts(kind.instructions),
    ...('fallbackInstructions' in kind && { fallbackInstructions: texts(kind.fallbackInstructions) }),
  })
}

function askPhone(
  { device, document, toolkit }: Asking,
  request: Omit<Parameters<typeof assertPermissionsOnDevice>[0], 'device' | 'toolkit'>,
) {
  const { awaitPermissionsApprovalPrompt } = document.options
  return assertPermissionsOnDevice({ ...request, device, toolkit, awaitPermissionsApprovalPrompt })
}

function without(ids: string[], left: string[]): string[] {
  return ids.filter(id => !left.includes(id))
}
