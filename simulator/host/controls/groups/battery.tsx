import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Battery', place: 30, isSetting: true, Content: Battery }

const chargers = { none: 'Unplugged', cable: 'Cable', wireless: 'Wireless' }

function Battery({ phone, state: { change } }: ControlProps) {
  return (
    <>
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
    </>
  )
}
