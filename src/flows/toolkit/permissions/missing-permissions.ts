import { type Device, readDeviceValue } from '#device'
import { debugLog, isRecord, readOr } from '#shared'
import { getPermissionDefinitions, type PermissionDefinition, type PermissionsDocument } from './permission-document.ts'
import { type PermissionData, specialKind } from './permission-kinds.ts'

const log = debugLog('qor:apps:permissions')

/** A permission that the app lacks; of a runtime permission, with the group that the phone asks for. */
export type MissingPermission = PermissionDefinition & { group?: string }

/**
 * What an Android still wants to be asked for, and whether the customer refused any of it for good. From a phone that does not say,
 * that is nothing.
 */
export async function getPermissionsStillNeeded(
  device: Device,
  definitions: PermissionDefinition[],
): Promise<{ stillNeedsPermissions: MissingPermission[]; hasNeverAskAgain: boolean; isUnknown?: boolean }> {
  const data = await readOr(undefined, () => readPermissionData(device))
  if (!data) {
    log("Couldn't get device settings")
    return { stillNeedsPermissions: [], hasNeverAskAgain: false, isUnknown: true }
  }
  const stillNeedsPermissions = definitions.flatMap(definition => missing(definition, data))
  const hasNeverAskAgain = stillNeedsPermissions.some(
    ({ type, permissionsCode }) => type === 'runtime' && data.neverAskAgainStatus?.[permissionsCode],
  )
  return { stillNeedsPermissions, hasNeverAskAgain }
}

async function readPermissionData(device: Device): Promise<PermissionData | undefined> {
  const { qorFramework } = device.api
  await qorFramework.ensureFrameworkReady().promise()
  const { values } = await qorFramework.vantrel.api.device.settings.get('', ['getPermissionData']).promise()
  const [answer] = values
  const data = readDeviceValue(answer)
  return isRecord(data) && !answer?.errorCode ? data : undefined
}

function missing(definition: PermissionDefinition, data: PermissionData): MissingPermission[] {
  const { type, permissionsCode } = definition
  if (type === 'runtime') {
    return Object.entries(data.requiredRuntimePermissionsByGroup ?? {})
      .filter(([, codes]) => codes.includes(permissionsCode))
      .map(([group]) => ({ ...definition, group }))
  }
  const kind = specialKind(type)
  if (!kind) log('ERROR: unknown permission type from configuration ', type)
  return kind && data[kind.holds] === false ? [definition] : []
}

/** Whether the phone still has to be asked for any of these permissions. */
export async function hasMissingPermissions(
  document: Pick<PermissionsDocument, 'permissionDefinitions'>,
  device: Device,
  ids: string[],
): Promise<boolean> {
  const { stillNeedsPermissions } = await getPermissionsStillNeeded(device, getPermissionDefinitions(document, ids))
  return stillNeedsPermissions.some(({ permissionsCode }) => permissionsCode)
}
