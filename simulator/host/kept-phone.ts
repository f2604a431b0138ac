import { type PhoneState, type SharedState, shareState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'

/** Each browser tab is a phone of its own, which stays as it was left when the page loads again. */
export const storageKey = 'simulated-phone'

let stopKeeping = () => {}

/** The phone of this tab; a new tab starts with a healthy one. */
export function keptPhone(): SharedState {
  const kept = sessionStorage.getItem(storageKey)
  const state = shareState(kept ? JSON.parse(kept) : readyPhones['Healthy Android']())
  stopKeeping = state.listen(keep)
  return state
}

/** Puts another phone in place of this one, with everything that the app kept on it. */
export function replacePhone(phone: PhoneState): void {
  stopKeeping()
  sessionStorage.clear()
  keep(phone)
  window.location.reload()
}

function keep(phone: PhoneState): void {
  sessionStorage.setItem(storageKey, JSON.stringify(phone))
}
