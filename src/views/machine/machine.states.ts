/*
 * Holds sample props for the machine views, as named states handed to viewStates together with the
 * name of the view. Each export is the result for one view. The samples share a picture, a job and
 * the desktop options, so a change to one of these reaches several states.
 */
import { MachineStatus, ProgressStepStatus, ProgressTileStatus } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * Keeps the list of steps to one line each.
 */
const step = (icon: string, title: string, status: ProgressStepStatus) => ({ icon, title, status })
/**
 * An image held in the address itself, so that no file has to be fetched. The encoding is needed
 * because the markup contains quotes, spaces and angle brackets.
 */
const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" width="120" height="240"><rect width="120" height="240" rx="16"/></svg>',
)}`
/**
 * The base of the three ProgressTile states. Its steps each have a different status, to show
 * different marks, and different titles, since the tile uses the title as a key.
 */
const job = {
  title: 'Aldermoor Seven',
  subTitle: 'IMEI 354078122334012',
  showCloseButton: true,
  status: ProgressTileStatus.Running,
  steps: [
    step('usb', 'Connected', ProgressStepStatus.Success),
    step('touch_app', 'Agreed to on the phone', ProgressStepStatus.PendingAction),
    step('delete_forever', 'Erased', ProgressStepStatus.Running),
    step('print', 'Label printed', ProgressStepStatus.Skipped),
  ],
  tileBottomIcon: 'schedule',
  tileBottomLabel: '4 minutes left',
}
/**
 * The const assertion keeps 'desktop' a literal type instead of a string.
 */
const desktop = { madeFor: 'desktop', alone: true } as const

/**
 * Fills every part of the drawer, with the back button both shown and enabled. It gives no
 * children.
 */
export const machineLayout = viewStates(
  'MachineLayout',
  {
    usual: {
      drawerTitle: 'Sorting machine 2',
      drawerBackButton: { show: true, enable: true },
      drawerContent: {
        title: 'Today',
        properties: { done: { label: 'Phones sorted', value: '214' }, place: { label: 'Place', value: 'Bristol' } },
      },
      drawerStatus: { label: 'Machine', status: MachineStatus.Ready, caption: 'Ready' },
      drawerFooter: 'Version 3.251.2',
    },
  },
  desktop,
)

export const windowLayout = viewStates('WindowLayout', { usual: { title: 'Settings of the machine' } }, desktop)

/**
 * One state for each thing the body of the tile can show: steps, a notice or a summary. The last
 * two still carry the steps from job, so they also show that a notice or summary takes their
 * place. In the summary, the entry without a type is drawn as text.
 */
export const progressTile = viewStates(
  'ProgressTile',
  {
    running: job,
    notice: {
      ...job,
      status: ProgressTileStatus.PendingAction,
      overlayNotification: { icon: 'lock', title: 'Locked', subTitle: 'Ask the owner for the code.' },
    },
    done: {
      ...job,
      status: ProgressTileStatus.Success,
      summary: {
        entries: [
          { content: 'Grade', result: 'A' },
          { content: 'Erased', type: 'icon', result: 'check' },
        ],
      },
    },
  },
  desktop,
)

/**
 * Covers both types of tile, and a tile without a subtitle.
 */
export const selectionGrid = viewStates(
  'SelectionGrid',
  {
    usual: {
      tiles: [
        { id: 'phone', type: 'image', value: picture, subTitle: 'A phone' },
        { id: 'tablet', type: 'text', value: 'Tablet', subTitle: 'With or without a card' },
        { id: 'other', type: 'text', value: 'Something else' },
      ],
    },
  },
  desktop,
)

/**
 * Gives a column in both forms, as a plain string and as a name with a label. Without options the
 * list falls back to a single choice.
 */
export const selectionList = viewStates(
  'SelectionList',
  {
    usual: {
      title: 'Which phone is it?',
      columns: ['Phone', { name: 'imei', label: 'IMEI' }],
      rows: [
        { id: '1', values: ['Aldermoor Seven', '354078122334012'] },
        { id: '2', values: ['Corvane Three', '354078122334020'] },
      ],
      continueButtonLabel: 'Continue',
    },
  },
  desktop,
)

/**
 * Has a switch, a checkbox and a selection in one list, and a second card that mixes two types of
 * item. The chart's 128 and 55 make slices of 73 and 55.
 */
export const deviceDashboard = viewStates(
  'DeviceDashboard',
  {
    usual: {
      deviceInfo: {
        imageUrl: picture,
        info: [
          { key: 'Make', value: 'Aldermoor' },
          { key: 'Model', value: 'AM-720' },
        ],
      },
      cards: [
        {
          icon: 'tune',
          title: 'Settings',
          items: [
            {
              type: 'sectionInfoList',
              items: [
                { id: 'wifi', icon: 'wifi', key: 'Wi-Fi', type: 'switch', value: true },
                { id: 'backup', icon: 'backup', key: 'Back up at night', type: 'checkbox', value: false },
                {
                  id: 'language',
                  icon: 'language',
                  key: 'Language',
                  type: 'selection',
                  value: 'en',
                  options: [{ value: 'en', label: 'English' }],
                },
              ],
            },
          ],
        },
        {
          icon: 'storage',
          title: 'Storage',
          items: [
            { type: 'usagePieChart', total: 128, totalLabel: 'GB', used: 55, usedLabel: 'GB used' },
            { type: 'sectionStatus', icon: 'battery_full', key: 'Battery', value: 'Good' },
          ],
        },
      ],
    },
  },
  desktop,
)
