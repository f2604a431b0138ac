/*
 * Reports the phone's permissions and has them decided on request. Both handlers read the outcome
 * through one lookup, which gives NotSupported off iOS or for a name missing from the table.
 * Requests first put their questions one by one and then look up all the statuses together.
 */
import { PermissionName, PermissionStatus, type serviceTables } from '#native/services'
import type { Handlers } from '../handlers.ts'
import { decide } from '../permissions.ts'
import type { PermissionDecision, PhoneState } from '../phone-state.ts'

/** What an iPhone has of the permissions that the service can name. */
const supported = {
  Camera: 'use the camera',
  Microphone: 'use the microphone',
  PhotoLibrary: 'access your photos',
  Contacts: 'access your contacts',
  Calendars: 'access your calendars',
  LocationAlways: 'use your location',
  BluetoothAlways: 'use Bluetooth',
  Motion: 'access your movement and fitness',
}

const statuses: Record<PermissionDecision, PermissionStatus> = {
  granted: PermissionStatus.Granted,
  refused: PermissionStatus.Denied,
  refusedForGood: PermissionStatus.Denied,
}

function statusOf({ operatingSystem, permissions }: PhoneState, permissionName: `${PermissionName}`) {
  if (operatingSystem !== 'ios' || !(permissionName in supported)) {
    return { permissionName, permissionStatus: PermissionStatus.NotSupported }
  }
  // No entry means that nothing has been decided yet, which becomes NotDetermined. The two kinds
  // of refusal both come out as Denied.
  const decision = permissions[permissionName]
  return { permissionName, permissionStatus: decision ? statuses[decision] : PermissionStatus.NotDetermined }
}

export const permission: Handlers<typeof serviceTables.permission> = {
  getSupportedPermissions: (_, { now }) =>
    Object.values(PermissionName)
      .map(name => statusOf(now, name))
      .filter(({ permissionStatus }) => permissionStatus !== PermissionStatus.NotSupported),
  async requestPermissions({ permissionNames }, call) {
    for (const name of permissionNames) {
      // Each question is awaited before the next is put, and a name without a purpose text is
      // skipped.
      if (name in supported) await decide(call, [name], supported[name as keyof typeof supported])
    }
    // The state is taken from the call only now, after the last answer, so that the statuses can
    // reflect the decisions.
    return permissionNames.map(name => statusOf(call.now, name))
  },
}
