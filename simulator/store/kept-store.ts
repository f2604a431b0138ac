import type { PhoneState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'
import { galaxy } from './galaxy.ts'

/** The store of this browser tab stays as it was left when the page loads again. */
export const storeKey = 'simulated-store'

/** Stores have a phone that their computers can give a system. Its port knows it by another number than it tells itself. */
const benchPhones = { ...readyPhones, Galaxy: () => ({ ...galaxy(), portSerialNumber: 'ce051715b9a2f30c' }) }

export type ReadyPhone = keyof typeof benchPhones

/** The computer, which has services of a phone and more, and the phones that lie on the bench. */
export interface StoreState {
  computer: PhoneState
  phones: Partial<Record<ReadyPhone, PhoneState>>
}

/** A store that has just opened, with all phones in the drawer. */
export function newStore(): StoreState {
  const phones = Object.entries(benchPhones).map(([name, make]) => {
    // A customer who has had their phone repaired before may know the switch.
    const habits = { usbDebugging: name !== 'Worn Android', hidesImei: name === 'Rare Android' }
    return [name, { ...make(), configuration: 'everyJourney', ...habits }]
  })
  return { computer: storeComputer(), phones: Object.fromEntries(phones) }
}

export function storeComputer(): PhoneState {
  return {
    ...readyPhones['Healthy Android'](),
    make: 'Quillor',
    model: 'Store computer',
    friendlyName: 'KINTAVO-STORE-7',
    imei: '',
    secondImei: '',
    serialNumber: 'STORE-7',
    frameworkId: '3f1c2c0a-5f6e-4f0e-9d51-7a2f8b60c1d4',
    simInserted: false,
    phoneNumber: '',
    configuration: 'everyJourney',
  }
}

export function keptStore(): StoreState {
  const kept = sessionStorage.getItem(storeKey)
  return kept ? JSON.parse(kept) : newStore()
}

export function keepStore(store: StoreState): void {
  try {
    sessionStorage.setItem(storeKey, JSON.stringify(store))
  } catch {
    // The browser has no room left for it. The store goes on, and opens again as it was kept last.
  }
}
