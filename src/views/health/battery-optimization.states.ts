/*
 * Builds two sample states of the battery view, each a set of props with categories, entries and
 * controls, and hands them to viewStates. Small builders fill in what controls have in common, so
 * each entry spells out just what sets it apart. The ids follow position, so '1_2' belongs to the
 * third entry of the second category.
 */
import type { ActionControl } from '#contracts'
import { ActionControlKind, ActionState, Severity, ToggleValue } from '#shared'
import { viewStates } from '../view-states.testing.ts'

const good = { icon: 'check_circle' }
const bad = { icon: 'error' }
/**
 * `more` is spread last, so it can replace the type and the toggle state as well as add fields. A
 * control made with false and a Text type ends up as Text but still carries ToggleValue.Off.
 */
const control = (id: string, isOn: boolean, more: Partial<ActionControl> = {}): ActionControl => ({
  ...{ id, type: ActionControlKind.Switch, toggleState: isOn ? ToggleValue.On : ToggleValue.Off },
  ...more,
})
const fixAll = (id: string, state = ActionState.Enabled) =>
  control(id, false, { type: ActionControlKind.Text, state, strings: { caption: 'Fix all' } })
const values = [
  { id: '30000', caption: '30 seconds' },
  { id: '60000', caption: '1 minute' },
  { id: '600000', caption: '10 minutes' },
]
/**
 * The selected value has to be one of the ids in `values`; '600000' selects '10 minutes'.
 */
const timeout = (id: string) => control(id, false, { type: ActionControlKind.Select, values, selectedValue: '600000' })

/**
 * The activeComment of '2' is written by hand to agree with the two critical entries of its
 * category, so change them together. In the second state the map index gives 'Tunes' the id '0_0'
 * and 'Chatter' '0_1'.
 */
export const states = viewStates('BatteryOptimization', {
  usual: {
    strings: { title: 'Make your battery last' },
    categories: [
      {
        title: 'Battery saver',
        description: 'Slows the phone down a little and saves a lot.',
        entries: [],
        action: control('0', true),
      },
      {
        title: 'Screen',
        description: 'Nothing uses more power.',
        activeComment: '2',
        action: fixAll('1'),
        entries: [
          { caption: 'Auto brightness', icon: good, severity: Severity.Minor, action: control('1_0', true) },
          {
            caption: 'Turn off after',
            description: 'A minute is enough for most people.',
            icon: bad,
            severity: Severity.Critical,
            action: timeout('1_1'),
          },
          {
            caption: 'Live wallpaper',
            description: 'A still picture does not drain your battery.',
            icon: bad,
            severity: Severity.Critical,
            action: control('1_2', true),
          },
        ],
      },
      {
        title: 'Services that you can do without for a while',
        defaultCollapsed: true,
        action: fixAll('2', ActionState.Disabled),
        entries: [{ caption: 'Bluetooth', icon: good, severity: Severity.Minor, action: control('2_0', false) }],
      },
    ],
  },
  'running apps': {
    strings: { title: 'Make your battery last' },
    categories: [
      {
        title: 'Running apps',
        action: control('0', false, { type: ActionControlKind.Primary, strings: { caption: 'Close all' } }),
        entries: ['Tunes', 'Chatter'].map((caption, index) => ({
          caption,
          severity: Severity.Minor,
          action: control(`0_${index}`, false, { type: ActionControlKind.IconOnly, icon: { icon: 'close' } }),
        })),
      },
    ],
  },
})
