import { StorageContentKind, TransferStatus, TransferContentType as Type } from '#native/services'
import { isIphoneOnItsOwn } from './iphone-refusals.ts'
import { type PhoneState, usedStorage } from './phone-state.ts'

declare module './phone-state.ts' {
  interface PhoneState {
    /** What came from other phones, by kind of content. */
    received?: Partial<Record<Type, Thing[]>>
    /** Phones on one network reach each other over it. */
    wifiName?: string | undefined
    /** The router has given it no address. */
    lacksAddress?: boolean
    /** Whenever it tells what it holds, it gives up in the midst of its photos. */
    givesUpAtPhotos?: boolean
    /** It can't read some of its photos. */
    hasBrokenPhotos?: boolean
    /** What the phone's own scanner finds in front of the camera. */
    scannedCode?: string | undefined
  }
}

/** A contact, a picture and so on. */
export interface Thing {
  name: string
  /** In bytes. */
  size: number
}

const MB = 1_000_000

/** How many of each kind lie on every phone, and how large one is. */
const stock: Partial<Record<Type, { quantity: number; size: number }>> = {
  [Type.Contacts]: { quantity: 248, size: 900 },
  [Type.Sms]: { quantity: 420, size: 300 },
  [Type.CallLog]: { quantity: 160, size: 120 },
  [Type.Calendar]: { quantity: 35, size: 400 },
  [Type.Images]: { quantity: 90, size: 3.2 * MB },
  [Type.Video]: { quantity: 12, size: 240 * MB },
  [Type.Audio]: { quantity: 24, size: 6.1 * MB },
  [Type.Documents]: { quantity: 12, size: 0.7 * MB },
}

const iosTypes = [Type.Contacts, Type.Images, Type.Video, Type.Calendar]

/** Where the phone counts what it receives. */
const storageKinds: Partial<Record<Type, StorageContentKind>> = {
  [Type.Images]: StorageContentKind.Image,
  [Type.Video]: StorageContentKind.Video,
  [Type.Audio]: StorageContentKind.Audio,
  [Type.Documents]: StorageContentKind.Documents,
}

const storage = ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE']
const photos = ['PhotoLibrary']

/** What an app has to be allowed, one of these, before it may write a kind. */
const permissionsFor: Record<PhoneState['operatingSystem'], Partial<Record<Type, string[]>>> = {
  android: {
    [Type.Contacts]: ['WRITE_CONTACTS'],
    [Type.Sms]: ['defaultSmsApp'],
    [Type.CallLog]: ['WRITE_CALL_LOG'],
    [Type.Calendar]: ['WRITE_CALENDAR'],
    [Type.Images]: storage,
    [Type.Video]: storage,
    [Type.Audio]: storage,
    [Type.Documents]: storage,
  },
  ios: { [Type.Contacts]: ['Contacts'], [Type.Calendar]: ['Calendars'], [Type.Images]: photos, [Type.Video]: photos },
}

function mayReach({ operatingSystem, permissions }: PhoneState, type: Type): boolean {
  const needed = permissionsFor[operatingSystem][type] ?? []
  return needed.some(name => [name, `android.permission.${name}`].some(name => permissions[name] === 'granted'))
}

/** What becomes of things of one kind that another phone sends. */
export function receptionOf(phone: PhoneState, type: Type, size: number): TransferStatus {
  if (!mayReach(phone, type)) return TransferStatus.MissingPermission
  return fits(phone, size) ? TransferStatus.Ok : TransferStatus.InsufficientStorage
}

/** Whether the phone has room for what lies on it, and for so many bytes more. */
export const fits = (phone: PhoneState, size = 0) => size <= phone.storageTotal - usedStorage(phone)

export function networkOf({ wifi, wifiName = 'Home' }: PhoneState): string {
  return wifi ? wifiName : ''
}

export function supportedTypes({ operatingSystem }: PhoneState): Type[] {
  return operatingSystem === 'ios' ? iosTypes : Object.keys(stock).map(Number)
}

/** What lies on the phone. Each has its own, but for some media that friends have sent to all of them. */
export function thingsOf(phone: PhoneState, type: Type): Thing[] {
  const { quantity = 0, size = 0 } = stock[type] ?? {}
  const shared = storageKinds[type] === undefined ? 0 : Math.floor(quantity / 6)
  const own = Array.from({ length: quantity }, (_, position) => ({
    name: `${Type[type]} ${position + 1} ${position < shared ? 'from a friend' : `on ${phone.model}`}`,
    size,
  }))
  return [...own, ...(phone.received?.[type] ?? [])]
}

/** What an app gets to see. An iPhone acts as if there were nothing that its owner hides from the app. */
export function visibleThings(phone: PhoneState, type: Type): Thing[] {
  return isIphoneOnItsOwn(phone) && !mayReach(phone, type) ? [] : thingsOf(phone, type)
}

/** Keeps what came from another phone. What is there already stays as it is. */
export function receive(phone: PhoneState, type: Type, things: Thing[]): Partial<PhoneState> {
  const known = new Set(thingsOf(phone, type).map(({ name, size }) => `${name}-${size}`))
  const fresh = things.filter(({ name, size }) => !known.has(`${name}-${size}`))
  const received = { ...phone.received, [type]: [...(phone.received?.[type] ?? []), ...fresh] }
  const kind = storageKinds[type]
  if (kind === undefined) return { received }
  const { size, quantity } = phone.content[kind]
  const added = fresh.reduce((sum, thing) => sum + thing.size, 0)
  return {
    received,
    content: { ...phone.content, [kind]: { size: size + added, quantity: quantity + fresh.length } },
  }
}
