import { type PhoneState, type SharedState, shareState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'

/** Each browser tab is a phone of its own, which stays as it was left when the page loads again. */
export const storageKey = 'simulated-phone'

let stopKeeping = () => {}

/** The phone of this tab. A new tab starts with a healthy one, or with the ready phone that its address names. */
export function keptPhone(): SharedState {
  const kept = sessionStorage.getItem(storageKey)
  const wanted = Object.entries(readyPhones).find(
    ([name]) => name === new URLSearchParams(location.search).get('phone'),
  )
  const [, make] = wanted ?? ['', readyPhones['Healthy Android']]
  const state = shareState(kept ? JSON.parse(kept) : make())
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

/** The address of a tab with another phone than this one, which can reach it. */
export function secondPhone({ model }: PhoneState): string {
  const [name = ''] = Object.entries(readyPhones).find(([, make]) => make().model !== model) ?? []
  return `?${new URLSearchParams({ phone: name })}`
}

function keep(phone: PhoneState): void {
  try {
    sessionStorage.setItem(storageKey, JSON.stringify(phone))
  } catch {
    // The browser has no room left for it. The phone goes on, and starts again as it was kept last.
  }
}
