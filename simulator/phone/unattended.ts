import type { Surroundings } from './phone.ts'
import type { SharedState } from './phone-state.ts'

/** What is around a phone or a computer that nobody holds: whatever an app wants of a person there comes to nothing. */
export function unattended(state: SharedState): Surroundings {
  return {
    state,
    askPermission: async () => 'refused',
    openAddress() {},
    openScreen() {},
    leadThrough: async () => false,
    testWithCustomer: async () => 'skip',
  }
}
