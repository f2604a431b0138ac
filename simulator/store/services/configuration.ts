import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import { configuration as ofPhones } from '../../phone/services/configuration.ts'
import { findDevices } from '../device-catalogue.ts'
import { findRoms } from '../rom-catalogue.ts'
import storeWords from '../store-words.json' with { type: 'json' }

/** Where the phone stands in the catalogue: its system, make and model, or the first of these. */
const placeOf = (identifiers: unknown) => (identifiers as { device?: string[] } | undefined)?.device

type Captions = Record<string, string>

/** The documents that are all about "your phone", which here is a customer's. */
const aboutThePhone = ['applications_user_diagnostics', 'flows/eligibility', 'flows/healthcheck', 'packagePermissions']

/** What an agent gives, and tries the phone with, stays theirs. */
const yours = /\b([Yy])our\b(?! (answer|ear|feedback|finger|help|permission|turn))/g

const ofCustomer = (caption: string) => caption.replace(yours, (_, y) => (y === 'Y' ? 'The' : 'the'))

/** How a battery drains can't be seen while the phone is on a cable. */
const offCable = /^battery_(drain_interactive|look|page|play)$/

function onCable(document: object): object {
  const { tests } = document as { tests?: { id: string }[] }
  return tests ? { ...document, tests: tests.filter(({ id }) => !offCable.test(id)) } : document
}

/** On a phone the journeys speak to its owner. Here they speak to an agent. */
function inStoreWords(name: string, document: object): object {
  const { strings } = document as { strings?: { english?: Captions } }
  if (!strings?.english) return document
  const words = (storeWords as Record<string, Captions>)[name]
  const captions = Object.entries(strings.english).map(([key, caption]) => [key, ofCustomer(caption)])
  const english = aboutThePhone.includes(name) ? Object.fromEntries(captions) : strings.english
  return { ...document, strings: { ...strings, english: { ...english, ...words } } }
}

/** A phone knows what the maker's catalogue says about itself. A computer can look up any. */
export const configuration: Handlers<typeof serviceTables.configuration> = {
  ...ofPhones,
  getRemoteStore(data, call) {
    const { configurationStoreName: name, identifiers } = data
    if (name === 'roms') return { metadata: {}, ...findRoms(placeOf(identifiers))[0]?.data }
    if (name !== 'devices') return inStoreWords(name, onCable(ofPhones.getRemoteStore(data, call) as object))
    const [device, other] = findDevices(placeOf(identifiers))
    return { instructions: {}, strings: {}, ...(other ? {} : device?.data) }
  },
  fetchStoreSubtree(data, call) {
    const { configurationStoreName: name, identifiers } = data
    if (name === 'roms') return findRoms(placeOf(identifiers))
    return name === 'devices' ? findDevices(placeOf(identifiers)) : ofPhones.fetchStoreSubtree(data, call)
  },
}
