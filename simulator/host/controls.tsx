/*
 * Shows the state of a simulated phone as a panel of buttons, sliders, checkboxes and lists, and
 * writes back what a person does to them. The panel listens to the shared state, so a control
 * calls `change` and is drawn again with the new state rather than keeping a value of its own.
 * Picking another phone takes a different way, through `replacePhone`.
 */
import { type ReactNode, useSyncExternalStore } from 'react'
import type { PermissionDecision, SharedState } from '../phone/phone-state.ts'
import { readyPhones } from '../phone/ready-phones.ts'
import { replacePhone } from './kept-phone.ts'
import { readableName } from './readable-name.ts'

/**
 * Fields of the phone's state that are on or off. Switches reads and writes the state by these
 * very names, so a name here has to be one there.
 */
type Switch = 'wifi' | 'mobileData' | 'airplaneMode' | 'bluetooth' | 'headphones' | 'sensorCovered' | 'dark'
type SwitchLabels = Partial<Record<Switch, string>>

const connections: SwitchLabels = {
  wifi: 'Wi-Fi',
  mobileData: 'Mobile network',
  airplaneMode: 'Airplane mode',
  bluetooth: 'Bluetooth',
}
const touches: SwitchLabels = {
  headphones: 'Headphones plugged in',
  sensorCovered: 'Hand over the sensor',
  dark: 'Dark room',
}
/**
 * The keys here and in `decisions` are the values that go into the state; the texts are just for
 * the eye.
 */
const chargers = { none: 'Unplugged', cable: 'Cable', wireless: 'Wireless' }
const decisions = { granted: 'Allowed', refused: 'Refused', refusedForGood: 'Never' }

/** Does with the simulated phone what hands do with a real one. */
export function Controls({ state }: { state: SharedState }) {
  // React compares what the second function returns by identity. `current` therefore has to stay
  // the same object until something changes, and has to be a new one afterwards.
  const phone = useSyncExternalStore(state.listen, () => state.current)
  // Called without its object from here on, so `change` must not depend on `this`.
  const { change } = state
  const permissions = Object.entries(phone.permissions)
  // Puts a whole new object in place of the old permissions, with the other decisions copied, so
  // that deciding on one permission doesn't lose the rest.
  const decide = (name: string, decision: PermissionDecision) =>
    change({ permissions: { ...phone.permissions, [name]: decision } })

  // The level's slider has no limits of its own and so runs from 0 to 100, the default of a range
  // input. A side key counts as pressed from pointer down until the pointer goes up or leaves the
  // button. Leaving clears it just when a key is pressed, so a pointer that merely passes over
  // changes nothing.
  return (
    <div className="controls">
      <Group name="Phone">
        <div className="buttons">
          {Object.entries(readyPhones).map(([label, make]) => (
            <button
              key={label}
              type="button"
              className="button"
              aria-pressed={make().model === phone.model}
              onClick={() => replacePhone(make())}
            >
              {label}
            </button>
          ))}
        </div>
      </Group>
      <Group name="Battery">
        <label className="setting">
          Level <span>{Math.round(phone.batteryLevel)} %</span>
          <input
            type="range"
            className="slider"
            value={phone.batteryLevel}
            onChange={({ target }) => change({ batteryLevel: target.valueAsNumber })}
          />
        </label>
        <Choice label="Charger" texts={chargers} value={phone.charger} choose={charger => change({ charger })} />
      </Group>
      <Switches name="Connections" switches={connections} state={state} />
      <Switches name="Around the phone" switches={touches} state={state} />
      <Group name="Side keys">
        <div className="buttons">
          {phone.physicalKeys.map(key => (
            <button
              key={key}
              type="button"
              className="button"
              onPointerDown={() => change({ pressedKey: key })}
              onPointerUp={() => change({ pressedKey: undefined })}
              onPointerLeave={() => phone.pressedKey && change({ pressedKey: undefined })}
            >
              {readableName(key)}
            </button>
          ))}
        </div>
      </Group>
      <Group name="Permissions">
        {permissions.length === 0 && <p className="quiet">The app has not asked for any yet.</p>}
        {permissions.map(([name, decision]) => (
          <Choice
            key={name}
            label={readableName(name)}
            texts={decisions}
            value={decision}
            choose={choice => decide(name, choice)}
          />
        ))}
      </Group>
    </div>
  )
}

/**
 * A fieldset with a legend ties the name to the controls inside, for screen readers too.
 */
function Group({ name, children }: { name: string; children: ReactNode }) {
  return (
    <fieldset className="group">
      <legend className="group-name">{name}</legend>
      {children}
    </fieldset>
  )
}

/**
 * Reads `state.current` without listening to it, and stays up to date because Controls draws it
 * again after a change. Ticking Wi-Fi calls `change({ wifi: true })`.
 */
function Switches({ name, switches, state }: { name: string; switches: SwitchLabels; state: SharedState }) {
  return (
    <Group name={name}>
      {Object.entries(switches).map(([key, label]) => (
        <label key={key} className="setting">
          {label}
          <input
            type="checkbox"
            className="switch"
            checked={state.current[key as Switch]}
            onChange={({ target }) => state.change({ [key]: target.checked })}
          />
        </label>
      ))}
    </Group>
  )
}

/**
 * `Value` is the union of the possible keys, so `texts` needs a text for every one of them, and
 * `choose` gets one of them back.
 */
interface ChoiceProps<Value extends string> {
  label: string
  texts: Record<Value, string>
  value: Value
  choose(value: Value): void
}

/**
 * The selection belongs to the caller: the list moves to a new option once `value` has changed.
 * The cast holds because the options are made from the keys of `texts`.
 */
function Choice<Value extends string>({ label, texts, value, choose }: ChoiceProps<Value>) {
  return (
    <label className="setting">
      {label}
      <select className="choice" value={value} onChange={({ target }) => choose(target.value as Value)}>
        {Object.entries<string>(texts).map(([option, text]) => (
          <option key={option} value={option}>
            {text}
          </option>
        ))}
      </select>
    </label>
  )
}
