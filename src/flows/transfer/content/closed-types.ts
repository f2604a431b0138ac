import type { Device } from '#device'
import {
  getIosPermissionsStatus,
  getPermissionDefinitions,
  getPermissionsStillNeeded,
  loadDomainConfiguration,
  permissionsDocument,
} from '../../toolkit/index.ts'
import { getOs } from '../pairing/pairing-utils.ts'
import type { TransferDataTypeKey } from './transfer-document.ts'

type Keys = Partial<Record<TransferDataTypeKey, string[]>>

const storage = ['externalStorage', 'writeExternalStorage', 'manageExternalStorage']

/** The permissions that let the app write a kind, of which phones of different age know different ones. */
const onAndroid: Keys = {
  contacts: ['writeContacts'],
  callLogs: ['writeCallLog'],
  calender: ['writeCalendar'],
  images: [...storage, 'readImages'],
  videos: [...storage, 'readVideos'],
  audio: [...storage, 'readAudios'],
  documents: storage,
}
const onIos: Keys = {
  contacts: ['Contacts'],
  calender: ['Calendars'],
  images: ['PhotoLibrary'],
  videos: ['PhotoLibrary'],
}

/** The kinds that the customer does not let the app write on a phone, which was `asked` for these permissions. */
export async function readClosedTypes(device: Device, asked: string[]): Promise<TransferDataTypeKey[]> {
  const isIos = (await getOs(device)) === 'ios'
  const missing = isIos
    ? (await getIosPermissionsStatus(device, asked)).availablePermissionsForRequest
    : await missingOnAndroid(device, asked)
  const closed = Object.entries(isIos ? onIos : onAndroid).flatMap(([type, ids]) => {
    const needed = ids.filter(id => asked.includes(id))
    const isClosed = needed.length > 0 && needed.every(id => missing.includes(id))
    return isClosed ? [type as TransferDataTypeKey] : []
  })
  return isIos || (await device.api.transfer.isDefaultSmsAppEnabled()) ? closed : [...closed, 'sms']
}

async function missingOnAndroid(device: Device, ids: string[]): Promise<string[]> {
  const definitions = getPermissionDefinitions(await loadDomainConfiguration(permissionsDocument), ids)
  const { stillNeedsPermissions } = await getPermissionsStillNeeded(device, definitions)
  return stillNeedsPermissions.map(({ id }) => id)
}
