/*
 * Keeps the customer's decisions about permissions in the phone's shared state and asks about
 * those still open. `assertPermissions` hands names to `decide`, which waits for the answer and
 * stores it; the result is then worked out from the state, not from the answer. The tables give
 * the texts and the groups. Runtime permissions are listed there without their prefix, while the
 * special ones have short names that `permissionData` spells out again, so both places have to
 * agree.
 */
import { DeviceRequestControlExecuteCodesAssertPermissions as Kind } from '#native/services'
import type { Surroundings } from './phone.ts'
import type { PhoneState } from './phone-state.ts'

/** What an Android asks the customer about in one go, with the permissions that the answer holds for. */
const groups: Record<string, { text: string; permissions: string[] }> = {
  CONTACTS: { text: 'access your contacts', permissions: ['READ_CONTACTS', 'WRITE_CONTACTS'] },
  CALENDAR: { text: 'access your calendar', permissions: ['READ_CALENDAR', 'WRITE_CALENDAR'] },
  CALL_LOG: { text: 'access your call log', permissions: ['READ_CALL_LOG', 'WRITE_CALL_LOG'] },
  SMS: { text: 'send and view text messages', permissions: ['READ_SMS', 'WRITE_SMS', 'RECEIVE_SMS'] },
  PHONE: { text: 'make and manage phone calls', permissions: ['READ_PHONE_STATE'] },
  LOCATION: { text: "access this phone's location", permissions: ['ACCESS_FINE_LOCATION'] },
  STORAGE: {
    text: 'access photos, media and files',
    permissions: [
      'READ_EXTERNAL_STORAGE',
      'WRITE_EXTERNAL_STORAGE',
      'READ_MEDIA_IMAGES',
      'READ_MEDIA_VIDEO',
      'READ_MEDIA_AUDIO',
    ],
  },
  CAMERA: { text: 'take pictures and record video', permissions: ['CAMERA'] },
  MICROPHONE: { text: 'record audio', permissions: ['RECORD_AUDIO'] },
  NEARBY_DEVICES: { text: 'find nearby devices', permissions: ['BLUETOOTH_SCAN', 'BLUETOOTH_CONNECT'] },
  NOTIFICATIONS: { text: 'send you notifications', permissions: ['POST_NOTIFICATIONS'] },
}

const prefix = 'android.permission.'

/** Permissions that have a page of their own in an Android's settings. */
const special: Record<Exclude<Kind, Kind.RUNTIME>, { name: string; text: string }> = {
  [Kind.DATA_USAGE_STATS]: { name: 'usageStats', text: 'see how you use your apps' },
  [Kind.SYSTEM_SETTINGS_WRITE]: { name: 'systemSettings', text: 'change system settings' },
  [Kind.ACCESSIBILITY_SERVICE]: { name: 'accessibility', text: 'observe and control the screen' },
  [Kind.MANAGE_EXTERNAL_STORAGE]: { name: 'manageStorage', text: 'manage all files' },
  [Kind.REQUEST_INSTALL_PACKAGES]: { name: 'installApps', text: 'install apps' },
  [Kind.REQUEST_WIFI_DIRECT]: { name: 'wifiDirect', text: 'connect to phones nearby over Wi-Fi' },
}

/** What an Android's app has that a computer has put there: nobody has to be asked. */
export function allGranted(): PhoneState['permissions'] {
  const codes = Object.values(groups).flatMap(({ permissions }) => permissions.map(name => prefix + name))
  const names = [...codes, ...Object.values(special).map(({ name }) => name)]
  return Object.fromEntries(names.map(name => [name, 'granted']))
}

/** What an Android tells of the app's permissions. */
export function permissionData({ permissions }: PhoneState) {
  const holds = (name: string) => permissions[name] === 'granted'
  const required = Object.entries(groups).map(([group, members]) => {
    const codes = members.permissions.map(name => prefix + name)
    // Whatever isn't granted counts as lacking, whether refused or never asked. With only
    // WRITE_CONTACTS granted, CONTACTS still appears, holding READ_CONTACTS; once both are
    // granted, the filter below drops the group.
    return [`android.permission-group.${group}`, codes.filter(code => !holds(code))] as const
  })
  const refusedForGood = Object.keys(permissions).filter(name => permissions[name] === 'refusedForGood')
  return {
    requiredRuntimePermissionsByGroup: Object.fromEntries(required.filter(([, codes]) => codes.length > 0)),
    neverAskAgainStatus: Object.fromEntries(refusedForGood.map(name => [name, true])),
    hasDataUsagePermissions: holds('usageStats'),
    hasSystemSettingsPermissions: holds('systemSettings'),
    hasSystemSecureSettingsPermissions: holds('systemSettings'),
    hasAccessibilityServiceEnabled: holds('accessibility'),
    hasManageExternalStoragePermission: holds('manageStorage'),
    hasInstallApplicationsPermission: holds('installApps'),
    hasWifiDirectPermission: holds('wifiDirect'),
  }
}

/** Asks the customer for what an app on Android wants, and tells whether it now has all of it. */
export async function assertPermissions(surroundings: Surroundings, kind: Kind, required: string[]) {
  // For a special kind the caller's list is ignored, as the kind itself names the one permission.
  const names = kind === Kind.RUNTIME ? required : [special[kind].name]
  if (kind !== Kind.RUNTIME) await decide(surroundings, names, special[kind].text)
  else {
    // One question for each group, each awaited before the next, in the order of the table and not
    // of the request. READ_SMS and WRITE_SMS together make one question. A name that is in no
    // group is never asked about, and so stays missing unless the state already has it granted.
    for (const { text, permissions } of Object.values(groups)) {
      // The prefix is taken off for the comparison only. Decisions are stored and looked up under
      // the name as the caller wrote it.
      const asked = names.filter(name => permissions.includes(name.replace(prefix, '')))
      if (asked.length > 0) await decide(surroundings, asked, text)
    }
  }
  // Read only after the questions, because each decision puts a new object in the state and one
  // taken earlier would lack the answers.
  const { permissions } = surroundings.state.current
  const missing = names.filter(name => permissions[name] !== 'granted')
  // The check of the length matters: `every` is true for an empty list, so without it a full grant
  // would also be reported as refused for good. One name that was merely refused is enough to make
  // this false.
  return {
    granted: missing.length === 0,
    userAllNeverAgain: missing.length > 0 && missing.every(name => permissions[name] === 'refusedForGood'),
  }
}

/** Lets the customer decide, unless all was granted or refused for good before, and remembers it. */
export async function decide({ state, askPermission }: Surroundings, names: string[], text: string): Promise<void> {
  // Final decisions are left out, so a new answer can't overwrite them. Of three names with the
  // first granted, the question carries the second, and its answer is stored for the second and
  // third.
  const open = names.filter(name => !isFinal(state.current, name))
  const [name] = open
  if (!name) return
  const decision = await askPermission({ name, text })
  const decisions = Object.fromEntries(open.map(name => [name, decision]))
  // `change` replaces the whole member, so the other decisions are spread in. They are read after
  // the wait, which keeps what was decided while the question was open.
  state.change({ permissions: { ...state.current.permissions, ...decisions } })
}

/** An iPhone asks once. */
function isFinal({ operatingSystem, permissions }: PhoneState, name: string): boolean {
  // Never asked is always open, granted and refused for good are always final. A plain refusal can
  // be asked about again on Android, but not on iOS.
  const decision = permissions[name]
  return decision !== undefined && (decision !== 'refused' || operatingSystem === 'ios')
}
