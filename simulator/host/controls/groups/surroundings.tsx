/*
 * Describes one group of controls whose content is a switch for each member of the phone's state
 * named in the labels.
 */
import type { ControlGroup } from '../control-group.ts'
import { Switches } from '../switches.tsx'

const labels = {
  headphones: 'Headphones plugged in',
  sensorCovered: 'Hand over the sensor',
  dark: 'Dark room',
  weakWifi: 'Far from the router',
}

export const group: ControlGroup = {
  name: 'Around the phone',
  place: 50,
  Content: props => <Switches labels={labels} {...props} />,
}
