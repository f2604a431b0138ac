import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import { configuration as ofPhones } from '../../phone/services/configuration.ts'
import { findDevices } from '../device-catalogue.ts'
import { findRoms } from '../rom-catalogue.ts'
import storeWords from '../store-words.json' with { type: 'json' }

/** Where the phone stands in the catalogue: its system, make and model, or the first of these. */
const placeOf = (identifiers: unknown) => (identifiers as { device?: string[] } | undefined)?.device

/** On a phone the journeys speak to its owner. Here they speak to an agent. */
function inStoreWords(name: string, document: object): object {
  const words = (storeWords as Record<string, object>)[name]
  const { strings } = document as { strings?: { english?: object } }
  return words ? { ...document, strings: { ...strings, english: { ...strings?.english, ...words } } } : document
}

/** A phone knows what the maker's catalogue says about itself. A computer can look up any. */
export const configuration: Handlers<typeof serviceTables.configuration> = {
  ...ofPhones,
  getRemoteStore(data, call) {
    if (data.configurationStoreName === 'roms') return { metadata: {}, ...findRoms(placeOf(data.identifiers))[0]?.data }
    const { configurationStoreName: name } = data
    if (name !== 'devices') return inStoreWords(name, ofPhones.getRemoteStore(data, call) as object)
    const [device, other] = findDevices(placeOf(data.identifiers))
    return { instructions: {}, strings: {}, ...(other ? {} : device?.data) }
  },
  fetchStoreSubtree(data, call) {
    if (data.configurationStoreName === 'roms') return findRoms(placeOf(data.identifiers))
    if (data.configurationStoreName !== 'devices') return ofPhones.fetchStoreSubtree(data, call)
    return findDevices(placeOf(data.identifiers))
  },
}
