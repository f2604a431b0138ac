/*
 * Adds switches for locks and the SIM card, folded under their name, and to a phone's own settings
 * too.
 */
import type { ControlGroup } from '../control-group.ts'
import { Switches } from '../switches.tsx'

const labels = {
  screenLock: 'Screen lock',
  simInserted: 'SIM card',
  resetLock: 'Reset lock',
  findMyPhone: 'Find my phone',
}

export const group: ControlGroup = {
  name: 'Locks and cards',
  place: 45,
  isSetting: true,
  isRare: true,
  Content: props => <Switches labels={labels} {...props} />,
}
