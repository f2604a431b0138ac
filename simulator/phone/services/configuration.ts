/*
 * Serves two separate kinds of configuration: named documents, looked up through findDocument, and
 * the app's own stores, kept in storedStores. Lookups that find nothing throw a ServiceError with
 * GetValueNotFound. Writes build a new map around the changed entry and hand it to change, so the
 * old state is not altered in place.
 */
import { ConfigurationErrorCode, type serviceTables } from '#native/services'
import { isRecord } from '#shared'
import { findDocument } from '../documents.ts'
import type { Handlers } from '../handlers.ts'
import type { PhoneState } from '../phone-state.ts'
import { ServiceError } from '../service-error.ts'

/**
 * Throws instead of returning undefined, so callers can use the record without a check of their
 * own.
 */
function documentOf(state: PhoneState, name: string): Record<string, unknown> {
  const document = findDocument(state, name)
  if (!document) throw notFound(`There is no configuration "${name}"`)
  return document
}

const notFound = (message: string) => new ServiceError(message, ConfigurationErrorCode.GetValueNotFound)

/**
 * A store that is no record is treated like one that lacks the key, so callers may pass undefined.
 * Object.hasOwn keeps inherited names such as toString from being found, while a key that holds
 * null still counts as present.
 */
function findValue(store: unknown, storeName: string, key: string): { value: unknown } {
  if (!isRecord(store) || !Object.hasOwn(store, key)) throw notFound(`There is no value "${key}" in "${storeName}"`)
  return { value: store[key] }
}

/** Where the state keeps a store of the app's own. */
const placeOf = ({ configurationStoreName, storeType }: { configurationStoreName: string; storeType: number }) =>
  `${storeType}/${configurationStoreName}`

export const configuration: Handlers<typeof serviceTables.configuration> = {
  getStore: ({ configurationStoreName: name }, { now }) => ({ store: documentOf(now, name) }),
  getRemoteStore: ({ configurationStoreName: name }, { now }) => documentOf(now, name),
  fetchStoreSubtree: ({ configurationStoreName: name, identifiers }, { now }) => [
    { identifiers, data: documentOf(now, name) },
  ],
  getValue: ({ configurationStoreName: name, configurationStoreKey: key }, { now }) =>
    findValue(documentOf(now, name), name, key),

  setValue({ configurationStoreName: name, configurationStoreKey: key, configurationStoreValue: value }, call) {
    // Uses findDocument because a missing document is no error here: spreading undefined adds
    // nothing, and the document starts with this one key.
    const document = findDocument(call.now, name)
    call.change({ documents: { ...call.now.documents, [name]: { ...document, [key]: value } } })
  },
  setRemoteStore: ({ configurationStoreName: name, value }, { now, change }) =>
    change({ documents: { ...now.documents, [name]: value } }),
  deleteRemoteKeys({ configurationStoreName: name, keys }, { now, change }) {
    // Keys that the document lacks are passed over, but a missing document throws.
    const members = Object.entries(documentOf(now, name)).filter(([key]) => !keys.includes(key))
    change({ documents: { ...now.documents, [name]: Object.fromEntries(members) } })
  },
  sync() {},
  getRemoteTags: () => [],
  getCachePath: () => '/data/quillor/configuration',
  getConfigurationEnvironment: () => 'simulator',

  getStoredStore(data, { now }) {
    // Store type 1 with the name "theme" is looked up as "1/theme", so stores of the same name but
    // different types stay apart.
    const store = now.storedStores[placeOf(data)]
    if (!store) throw notFound(`Nothing is stored as "${data.configurationStoreName}"`)
    return { store }
  },
  // A missing store arrives in findValue as undefined and ends in the same error as a missing key.
  getStoredValue: (data, { now }) =>
    findValue(now.storedStores[placeOf(data)], data.configurationStoreName, data.configurationStoreKey),
  setStoredStore: (data, { now, change }) =>
    change({ storedStores: { ...now.storedStores, [placeOf(data)]: data.configurationStoreValue } }),
  setStoredValue(data, { now, change }) {
    const store = now.storedStores[placeOf(data)]
    // If the place is empty or holds something other than a record, false is spread, which adds
    // nothing, and the store then consists of this key alone.
    const changed = { ...(isRecord(store) && store), [data.configurationStoreKey]: data.configurationStoreValue }
    change({ storedStores: { ...now.storedStores, [placeOf(data)]: changed } })
  },
}
