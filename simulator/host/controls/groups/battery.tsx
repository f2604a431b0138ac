/*
 * Sets the battery's level, charger and power saving in the phone's state, among the controls as
 * well as in a phone's own settings.
 */
import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'
import { Switches } from '../switches.tsx'

export const group: ControlGroup = { name: 'Battery', place: 30, isSetting: true, Content: Battery }

const chargers = { none: 'Unplugged', cable: 'Cable', wireless: 'Wireless' }

function Battery(props: ControlProps) {
  // `props` stays whole because Switches takes all of it further down.
  const {
    phone,
    state: { change },
  } = props
  // The level may have a fraction, which is rounded just for the text: 79.6 reads as 80%.
  return (
    <>
      <label className="setting">
        Level <span>{Math.round(phone.batteryLevel)}%</span>
        <input
          type="range"
          className="slider"
          value={phone.batteryLevel}
          onChange={({ target }) => change({ batteryLevel: target.valueAsNumber })}
        />
      </label>
      <Choice label="Charger" texts={chargers} value={phone.charger} choose={charger => change({ charger })} />
      <Switches labels={{ powerSaving: 'Power saving' }} {...props} />
    </>
  )
}
