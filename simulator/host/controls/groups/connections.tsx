/*
 * Adds switches for the phone's connections, to the controls and to a phone's own settings alike.
 */
import type { ControlGroup } from '../control-group.ts'
import { Switches } from '../switches.tsx'

const labels = { wifi: 'Wi-Fi', mobileData: 'Mobile network', airplaneMode: 'Airplane mode', bluetooth: 'Bluetooth' }

export const group: ControlGroup = {
  name: 'Connections',
  place: 40,
  isSetting: true,
  Content: props => <Switches labels={labels} {...props} />,
}
