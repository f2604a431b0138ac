import { expect, test } from 'vitest'
import { PermissionStatus } from '#native'
import { answer, fakePhone, testDevice } from '../../toolkit/stage.testing.ts'
import { readUnwritableTypes } from './closed-types.ts'

const asked = ['writeContacts', 'externalStorage', 'manageExternalStorage', 'Contacts', 'PhotoLibrary']

/** An Android whose app lacks these permissions. */
function android(codes: string[], { managesFiles = false, hasSmsRole = true } = {}) {
  const data = { requiredRuntimePermissionsByGroup: { some: codes }, hasManageExternalStoragePermission: managesFiles }
  const settings = { get: () => answer({ values: [{ value: JSON.stringify(data) }] }) }
  const device = testDevice({ OS: 'Android' }, { device: { settings } })
  return Object.assign(device, { api: { ...device.api, transfer: { isDefaultSmsAppEnabled: async () => hasSmsRole } } })
}

function iphone(statuses: Record<string, PermissionStatus>) {
  const permissions = Object.entries(statuses).map(([permissionName, permissionStatus]) => {
    return { permissionName, permissionStatus }
  })
  return testDevice({ OS: 'iOS' }, { permission: { getSupportedPermissions: async () => permissions } })
}

const [contacts, callLog, files] = ['WRITE_CONTACTS', 'WRITE_CALL_LOG', 'READ_EXTERNAL_STORAGE'].map(
  name => `android.permission.${name}`,
) as [string, string, string]

test.each([
  ['all it was asked for', android([callLog]), []],
  ['contacts', android([contacts]), ['contacts']],
  ['files, by the one permission for all of them', android([files], { managesFiles: true }), []],
  ['no files', android([files], { hasSmsRole: false }), ['images', 'videos', 'audio', 'documents', 'sms']],
  [
    'no photos on an iPhone',
    iphone({ Contacts: PermissionStatus.Granted, PhotoLibrary: PermissionStatus.Denied }),
    ['images', 'videos'],
  ],
])('what a new phone may not write: %s', async (_, device, closed) => {
  fakePhone()
  expect(await readUnwritableTypes(device, asked)).toEqual(closed)
})
