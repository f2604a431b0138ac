/*
 * Sample data for three steps of pairing: choosing a role, choosing a method, and showing or
 * taking a code. Each step is an export of its own, named after the view it feeds. The panel
 * contents are built as separate constants, so that the code states below read as short lists.
 */
import { PairingMethod } from '#shared'
import { viewStates } from '../view-states.testing.ts'

/**
 * Shared by the role and code states, so the word between two choices is the same in both.
 */
const or = { orCaption: 'or' }

export const roles = viewStates('RoleSelection', {
  usual: {
    strings: { title: 'Which phone is this?', ...or },
    source: { title: 'My old phone', description: 'Send photos, contacts and more.', icon: { icon: 'phonelink_ring' } },
    target: { title: 'My new phone', description: 'Bring everything over.', icon: { icon: 'system_update' } },
  },
})

export const methods = viewStates('PairingMethods', {
  usual: {
    availableMethods: [
      { id: 'code', caption: 'Use a code', type: 'primary', icon: { icon: 'dialpad' } },
      { id: 'scan', caption: 'Scan a code', type: 'text' },
    ],
    icons: { header: { icon: 'info' }, main: { icon: 'phonelink_ring' } },
    strings: {
      headerDeviceCaption: 'Open Quillor on both phones, and keep them close together.',
      titleDeviceCaption: 'Find your new phone',
      descriptionDevice: 'It shows a code as soon as you choose "My new phone" there.',
    },
  },
})

/**
 * Here as const keeps the type at this one member, which ties it to the data that goes with it.
 * The picture below carries the same code, as both panels stand on one page.
 */
const shown = { type: PairingMethod.ShowCode, data: { code: '216451792' } } as const
const picture = { type: PairingMethod.ShowQR, data: { code: '216451792' } } as const
const errorCaption = "The camera can't be used. Go back and enter the code instead."
/**
 * No disabled flag, so the scanner is mounted; the caption is there for when it can't run.
 */
const camera = { type: PairingMethod.ScanQR, data: { errorCaption } } as const
const entry = { type: PairingMethod.EnterCode, data: { input: {} } } as const

/**
 * Only shown has two panels, so it is the one state where the "or" appears. The others pass the
 * caption too, but their single panel stands at position 0.
 */
export const codes = viewStates('PairingExecute', {
  shown: {
    strings: or,
    pairingMethods: [
      { id: 'picture', order: 0, caption: 'Scan this with your old phone', data: picture },
      { id: 'code', order: 1, caption: 'Enter this code on your old phone', data: shown },
    ],
  },
  'without a camera': {
    strings: or,
    pairingMethods: [{ id: 'scan', caption: 'Scan the code on your new phone', data: camera }],
  },
  taken: {
    strings: or,
    pairingMethods: [{ id: 'entry', caption: 'Enter the code that your new phone shows', data: entry }],
  },
})
