import type { PhoneState, SharedState } from '../phone/phone-state.ts'
import { isBusyWithSystem, restart } from './system.ts'

/** All that a phone shows while it has no system to run. */
export function SystemScreen({ phone }: { phone: PhoneState }) {
  return (
    <p className="agent-page system-page">
      {phone.isStarting ? 'Starting …' : phone.operatingSystem === 'ios' ? 'Connect to a computer' : 'Downloading …'}
      {!phone.isStarting && <small>Do not unplug this phone</small>}
    </p>
  )
}

/** What two keys do that are held while the phone starts. */
export function SystemKeys({ phone, state }: { phone: PhoneState; state: SharedState }) {
  if (phone.make !== 'Samsung' || isBusyWithSystem(phone)) return null
  return (
    <button type="button" className="button" onClick={() => restart(state, { waitsForSystem: true })}>
      Start in download mode
    </button>
  )
}
