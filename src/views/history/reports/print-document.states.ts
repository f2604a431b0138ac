/*
 * Sets up one example state of the print view: a form 1080 pixels wide, without a preview time, so
 * printing waits for the button.
 */
import { viewStates } from '../../view-states.testing.ts'

const html = `<html><head><title>Form</title></head><body><div style="width:1080px">
  <h1>Trade-in form</h1><p>Aldermoor Seven, 128 GB</p></div></body></html>`

export const states = viewStates('PrintDocument', {
  'a form': {
    html,
    fileName: 'form.pdf',
    strings: {
      dialogMessage: 'Your document is ready to print.',
      openButtonCaption: 'Print',
      dismissButtonCaption: 'Close',
    },
  },
})
