import { apiRoot, type Device } from '#device'
import { PermissionStatus } from '#native'
import { debugLog } from '#shared'
import type { Asking } from './asking.ts'
import { whileCovered } from './assert-permissions.ts'
import { explainPermissions, iosEntries, offerSettings } from './permission-screens.ts'

const log = debugLog('qor:apps:permissions')

type PermissionName = Awaited<
  ReturnType<typeof apiRoot.api.permission.getSupportedPermissions>
>[number]['permissionName']

/** Whether an iPhone grants everything of these names that it knows, and the names of what it does not grant. */
export async function getIosPermissionsStatus(
  device: Device,
  names: string[],
): Promise<{ permissionsStatusGranted: boolean; availablePermissionsForRequest: PermissionName[] }> {
  const wanted = new Set(names.map(name => name.toLowerCase()))
  const supported = await device.api.qorFramework.vantrel.api.permission.getSupportedPermissions()
  const open = supported
    .filter(({ permissionName }) => wanted.has(permissionName.toLowerCase()))
    .filter(({ permissionStatus }) => permissionStatus !== PermissionStatus.Granted)
  return {
    permissionsStatusGranted: open.length === 0,
    availablePermissionsForRequest: open.map(({ permissionName }) => permissionName),
  }
}

/** Asks for what is missing until all is granted, or the customer has had enough. A failure counts as not granted. */
export async function askOnIos(asking: Asking, skipEnsureFrameworkReady = false): Promise<boolean> {
  try {
    if (!skipEnsureFrameworkReady) await ensureFrameworkReady(asking.device)
    return await askForPermissions(asking)
  } catch (error) {
    log('[iOSPermissions] failed to handle permission request, Error: ', error)
    return false
  }
}

async function ensureFrameworkReady(device: Device): Promise<void> {
  const start = Date.now()
  await device.api.qorFramework.ensureFrameworkReady().promise()
  log(`[iOSPermissions] Finished ensureFrameworkReady:  + ${Date.now() - start}`)
}

async function askForPermissions(asking: Asking): Promise<boolean> {
  const { asked, device, flowId, reporter } = asking
  const { permissionsStatusGranted, availablePermissionsForRequest: names } = await getIosPermissionsStatus(
    device,
    asked,
  )
  reporter.logPermissionStart(flowId, 'special', asked)
  if (permissionsStatusGranted) {
    reporter.logPermissionEnd(flowId, 'special', [], asked)
    return true
  }
  if (!(await explainPermissions(asking, iosEntries(asking, names)))) return false

  let answer = await requestPermissions(asking, names)
  let asksAgain = true
  while (!answer.allGranted && asksAgain) {
    const goesOn = await offerSettings(asking, iosEntries(asking, answer.denied), 'ios')
    if (goesOn) answer = await requestPermissions(asking, names)
    else log('[iOSPermissions] Braking loop, user canceled permission request')
    asksAgain = goesOn && asking.forceAccept
  }
  const granted = names.filter(name => !answer.denied.includes(name))
  reporter.logPermissionEnd(flowId, 'special', answer.denied, granted)
  return answer.allGranted
}

async function requestPermissions({ device, document, toolkit }: Asking, names: PermissionName[]) {
  const request = async () => {
    try {
      return await device.api.qorFramework.vantrel.api.permission.requestPermissions(names).promise()
    } catch (error) {
      log('[iOSPermissions] Failed to request permission, Error: ', error)
      return apiRoot.api.permission.requestPermissions(names).promise()
    }
  }
  const states = await whileCovered(toolkit, document.options.awaitPermissionsApprovalPrompt, request())
  const allGranted = states.every(({ permissionStatus }) => permissionStatus === PermissionStatus.Granted)
  const denied = states
    .filter(({ permissionStatus }) => permissionStatus === PermissionStatus.Denied)
    .map(({ permissionName }) => permissionName)
  log(`[iOSPermissions] isAllPermissionsGranted: ${allGranted}, neverAskAgainPermissions: ${denied}`)
  return { allGranted, denied }
}
