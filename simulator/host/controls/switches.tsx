/*
 * Turns a set of labels into checkboxes for the yes-or-no members of the phone's state. What each
 * box shows comes from the phone that is passed in, and a press goes to the shared state, so no
 * box keeps a value of its own.
 */
import type { PhoneState } from '../../phone/phone-state.ts'
import type { ControlProps } from './control-group.ts'

interface SwitchProps {
  label: string
  isOn: boolean
  turn(isOn: boolean): void
}

export function Switch({ label, isOn, turn }: SwitchProps) {
  return (
    <label className="setting">
      {label}
      <input type="checkbox" className="switch" checked={isOn} onChange={({ target }) => turn(target.checked)} />
    </label>
  )
}

/**
 * Keeps the names of boolean members and turns the others into never, which drops out of the
 * union. Without "-?" the optional members would add undefined to it.
 */
type SwitchName = {
  [Name in keyof PhoneState]-?: PhoneState[Name] extends boolean | undefined ? Name : never
}[keyof PhoneState]

/** A switch for each of these members of the phone's state, with its label. */
export function Switches({ phone, state, labels }: ControlProps & { labels: Partial<Record<SwitchName, string>> }) {
  // A member that was never set counts as off.
  return Object.entries(labels).map(([name, label]) => (
    <Switch
      key={name}
      label={label}
      isOn={phone[name as SwitchName] ?? false}
      turn={isOn => state.change({ [name]: isOn })}
    />
  ))
}
