import type { PhoneState } from './phone-state.ts'

type Document = Record<string, unknown>

/** The configuration documents that come with the app, by path. They are part of the phone, which has them offline. */
const packaged = import.meta.glob<Document>('../../configuration/**/*.json', { eager: true, import: 'default' })

/** Stores that only tell where one of the maker's cloud services is. */
const cloudStores = [
  'contentProvider',
  'deviceInfoProvider',
  'grading',
  'icecat',
  'referenceCodes',
  'remoteDiagnostics',
]

/** A configuration document by name: one laid over the others in the phone's state, or the packaged one. */
export function findDocument(state: PhoneState, name: string): Document | undefined {
  if (Object.hasOwn(state.documents, name)) return state.documents[name] ?? undefined
  const document = packaged[`../../configuration/${name}.json`]
  if (document) return document
  if (name === 'devices') return catalogueEntry(state)
  if (cloudStores.includes(name)) return { apiUrl: cloudAddress(name) }
  if (name === 'tradeIn') {
    return { apiUrl: cloudAddress('tradeInOffers'), apiUrlv2: cloudAddress('tradeIn'), customer: 'kintavo' }
  }
  return undefined
}

const cloudAddress = (endpoint: string) => `${globalThis.location?.origin ?? ''}/cloud/${endpoint}`

/** What the maker's catalogue of devices says about this one. */
function catalogueEntry({ make, model, friendlyName, storageTotal }: PhoneState) {
  return {
    make,
    model,
    friendlyName,
    imageUrl: '',
    providerMappingMake: { default: make },
    providerMappingModel: { default: model },
    subModelMapping: [{ capacityGB: storageTotal / 1e9, providerMapping: { default: model } }],
    physicalKeysMapping: {},
  }
}
