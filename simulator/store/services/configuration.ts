import type { serviceTables } from '#native/services'
import type { Handlers } from '../../phone/handlers.ts'
import { configuration as ofPhones } from '../../phone/services/configuration.ts'
import { findDevices } from '../device-catalogue.ts'
import { findRoms } from '../rom-catalogue.ts'
import { asInStore } from '../store-documents.ts'

/** Where the phone stands in the catalogue: its system, make and model, or the first of these. */
const placeOf = (identifiers: unknown) => (identifiers as { device?: string[] } | undefined)?.device

declare module '../../phone/phone-state.ts' {
  interface PhoneState {
    /** A store's computer opens a keyboard at each text field. */
    onScreenKeyboard?: boolean
  }
}

/** A phone knows what the maker's catalogue says about itself. A computer can look up any. */
export const configuration: Handlers<typeof serviceTables.configuration> = {
  ...ofPhones,
  getRemoteStore(data, call) {
    const { configurationStoreName: name, identifiers } = data
    if (name === 'roms') return { metadata: {}, ...findRoms(placeOf(identifiers))[0]?.data }
    if (name !== 'devices') {
      const document = asInStore(name, ofPhones.getRemoteStore(data, call) as object)
      const { onScreenKeyboard: enableVirtualKeyboard = false } = call.now
      return name === 'flows/retailDockyra' ? { ...document, enableVirtualKeyboard } : document
    }
    const [device, other] = findDevices(placeOf(identifiers))
    return { instructions: {}, strings: {}, ...(other ? {} : device?.data) }
  },
  fetchStoreSubtree(data, call) {
    const { configurationStoreName: name, identifiers } = data
    if (name === 'roms') return findRoms(placeOf(identifiers))
    return name === 'devices' ? findDevices(placeOf(identifiers)) : ofPhones.fetchStoreSubtree(data, call)
  },
}
