import { apiRoot, type ContextLogger, type VantrelInstance } from '#device'
import { readOr } from '../../toolkit/index.ts'
import type { CollectedEntry } from './collected-entries.ts'

const days = ['sunday', 'tuesday', 'thursday', 'saturday', 'monday', 'friday', 'wednesday'] as const

/** The store where a repair is handed in, as the device's history takes it. Not all of it is known here. */
export type StoreLogRecord = ReturnType<typeof toLogRecord>
type Store = NonNullable<Awaited<ReturnType<typeof findStore>>>

const findStore = async (locationId: string, { api }: VantrelInstance, logger?: ContextLogger) =>
  (await api.serviceLocation.getLocationById({ input: { locationId } }, logger)).location ?? undefined

/** What is known of the store that a journey runs in, if it runs in one. A journey goes on without. */
export async function loadStoreLocation(
  storeId: string | undefined,
  vantrel: VantrelInstance = apiRoot,
  logger?: ContextLogger,
) {
  const store = storeId ? await readOr(undefined, () => findStore(storeId, vantrel, logger)) : undefined
  return {
    storeInfoToLog: () => (store && storeId ? toLogRecord(storeId, store) : undefined),
    getChannelDetailsInfo: (channel?: string) => (store ? toChannelDetails(storeId, store, channel) : undefined),
    parseStoreInfo: () => (store ? toEntries(storeId, store) : []),
  }
}

function toLogRecord(storeId: string, { name, address, contact, coordinates }: Store) {
  const { street, city, country, stateOrProvinceCode, postalCode } = address ?? {}
  const region = [country, stateOrProvinceCode].filter(Boolean).join(' ')
  return {
    email: contact?.email ?? '',
    storeId,
    storeAddress: [(street ?? []).join(', '), city ?? '', region, postalCode ?? ''].join(', ').trim(),
    openingHours: Object.fromEntries(days.map(day => [day, ''])),
    storeName: name || undefined,
    website: '',
    msisdn: contact?.phone ?? '',
    location: { latitude: String(coordinates?.latitude ?? ''), longitude: String(coordinates?.longitude ?? '') },
    socialMedia: { facebook: '', instagram: '', twitter: '' },
    distance: '',
    country: country ?? '',
  }
}

function toChannelDetails(storeId: string | undefined, { name, address, contact }: Store, channel?: string) {
  const [firstName, lastName] = namesOf(contact?.ownerName ?? contact?.personName)
  const reached = { email: contact?.email || undefined, phone: contact?.phone || undefined, firstName, lastName }
  return {
    storeId,
    storeName: name || undefined,
    channel,
    contact: Object.values(reached).some(Boolean) ? reached : undefined,
    address: {
      street: address?.street ?? [],
      city: address?.city ?? '',
      stateOrProvinceCode: address?.stateOrProvinceCode ?? undefined,
      postalCode: address?.postalCode ?? '',
      country: address?.country ?? '',
      residential: address?.residential ?? undefined,
    },
  }
}

function toEntries(storeId: string | undefined, { legalName, address, contact }: Store): CollectedEntry[] {
  const fields: [name: string, value: unknown][] = []
  if (address) {
    const { postalCode, stateOrProvinceCode, country, city, street } = address
    fields.push(['postalCode', postalCode], ['stateOrProvinceCode', stateOrProvinceCode ?? ''])
    fields.push(['country', country], ['city', city])
    for (const line of street ?? []) fields.push(['street', line])
  }
  if (legalName) fields.push(['workplaceName', legalName])
  if (contact) {
    const [firstName, lastName] = namesOf(contact.personName)
    fields.push(['email', contact.email ?? ''], ['phone', contact.phone ?? ''])
    if (contact.personName) fields.push(['firstName', firstName], ['lastName', lastName])
  }
  fields.push(['storeId', storeId])
  return fields.map(([entryId, entryValue]) => ({ entryId, entryValue }))
}

const namesOf = (name: string | null | undefined) => (name || undefined)?.split(' ') ?? []
