import { viewStates } from '../view-states.testing.ts'

const MB = 1_000_000
const strings = {
  title: 'Apps you rarely use',
  description: 'You have not opened these for three months or more. Tick what can go.',
  select_all: 'Select all',
  selected_total_caption: 'Selected:',
  action_caption: 'Delete selected apps',
}
const applications = [
  { id: 'racer', name: 'Night Racer', size: 4200 * MB },
  { id: 'camera', name: 'Panorama Camera', size: 610 * MB },
  { id: 'transit', name: 'Harbour and Islands Public Transport Timetables', size: 85.4 * MB },
]

export const states = viewStates(
  'ApplicationManagement',
  {
    usual: { strings, applications, actionAvailable: true },
    busy: { strings, applications, actionAvailable: false, closeButtonIcon: { icon: 'close' } },
    none: { strings, applications: [], actionAvailable: true },
  },
  { flavours: ['default', 'mirellite'] },
)
