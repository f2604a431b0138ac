import type { PhoneState } from '../../phone/phone-state.ts'
import type { ControlProps } from './control-group.ts'

type Switch = {
  [Name in keyof PhoneState]-?: PhoneState[Name] extends boolean | undefined ? Name : never
}[keyof PhoneState]

/** A switch for each of these members of the phone's state, with its label. */
export function Switches({ phone, state, labels }: ControlProps & { labels: Partial<Record<Switch, string>> }) {
  return Object.entries(labels).map(([name, label]) => (
    <label key={name} className="setting">
      {label}
      <input
        type="checkbox"
        className="switch"
        checked={phone[name as Switch] ?? false}
        onChange={({ target }) => state.change({ [name]: target.checked })}
      />
    </label>
  ))
}
