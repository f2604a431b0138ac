/*
 * Lets a person set the battery's health and temperature, both written straight to the phone's
 * state. The group is folded under its name and doesn't appear where just the phone's own settings
 * are shown.
 */
import { Choice } from '../choice.tsx'
import type { ControlGroup, ControlProps } from '../control-group.ts'

export const group: ControlGroup = { name: 'Battery condition', place: 55, isRare: true, Content: BatteryCondition }

/**
 * The keys are what the state stores, so they can't be reworded like the texts.
 */
const health = {
  good: 'Good',
  dead: 'Worn out',
  cold: 'Cold',
  overheat: 'Too hot',
  over_voltage: 'Too much voltage',
  unknown: 'Unknown',
}

function BatteryCondition({ phone, state: { change } }: ControlProps) {
  // Without a `min` the slider starts at 0, so it covers 0 to 60 °C.
  return (
    <>
      <Choice
        label="Health"
        texts={health}
        value={phone.batteryHealth}
        choose={batteryHealth => change({ batteryHealth })}
      />
      <label className="setting">
        Temperature <span>{phone.batteryTemperature} °C</span>
        <input
          type="range"
          className="slider"
          max={60}
          value={phone.batteryTemperature}
          onChange={({ target }) => change({ batteryTemperature: target.valueAsNumber })}
        />
      </label>
    </>
  )
}
