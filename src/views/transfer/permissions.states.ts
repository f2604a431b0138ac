/*
 * Sample data for the screen that asks for permissions, in one state with two permissions, a
 * button to go on and one to decline.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('Permissions', {
  usual: {
    strings: { title: 'Before you start', description: 'To move your content, Quillor needs to see it.' },
    permissions: [
      { title: 'Contacts', description: 'to copy your address book.' },
      { title: 'Photos', description: 'to copy what you have taken.' },
    ],
    button: { id: 'continue', strings: { caption: 'Continue' } },
    cancelButton: { id: 'cancel', strings: { caption: 'Not now' } },
  },
})
