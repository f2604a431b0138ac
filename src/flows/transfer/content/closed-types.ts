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

/** The permissions that let the app read or write a kind, of which phones of different age know different ones. */
const onAndroid: Keys = {
  contacts: ['contacts', 'writeContacts'],
  sms: ['readSms'],
  callLogs: ['callLog', 'writeCallLog'],
  calender: ['readCalendar', 'writeCalendar'],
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

/** The kinds that the customer does not let the app get at on a phone, which was `asked` for these permissions. */
export async function readClosedTypes(device: Device, asked: string[]): Promise<TransferDataTypeKey[]> {
  const isIos = (await getOs(device)) === 'ios'
  // An iPhone tells nothing of pictures that the app may not see, whoever asked for them.
  const names = isIos ? [...asked, 'PhotoLibrary'] : asked
  const missing = isIos
    ? (await getIosPermissionsStatus(device, names)).availablePermissionsForRequest
    : await missingOnAndroid(device, names)
  return Object.entries(isIos ? onIos : onAndroid).flatMap(([type, ids]) => {
    const needed = ids.filter(id => names.includes(id))
    const isClosed = needed.length > 0 && needed.every(id => missing.includes(id))
    return isClosed ? [type as TransferDataTypeKey] : []
  })
}

/** Those that a new phone does not take in. Only the phone's app for text messages may write some. */
export async function readUnwritableTypes(device: Device, asked: string[]): Promise<TransferDataTypeKey[]> {
  const closed = await readClosedTypes(device, asked)
  const takesMessages = (await getOs(device)) === 'ios' || (await device.api.transfer.isDefaultSmsAppEnabled())
  return takesMessages ? closed : [...closed, 'sms']
}

async function missingOnAndroid(device: Device, ids: string[]): Promise<string[]> {
  const definitions = getPermissionDefinitions(await loadDomainConfiguration(permissionsDocument), ids)
  const { stillNeedsPermissions } = await getPermissionsStillNeeded(device, definitions)
  return stillNeedsPermissions.map(({ id }) => id)
}
