/*
 * Hands viewStates two sample sets of props for ScanCode: one with the typing form and the camera
 * held back, one that starts the scanner at once and offers a way to close.
 */
import { viewStates } from '../view-states.testing.ts'

export const states = viewStates('ScanCode', {
  typed: {
    strings: {
      remote_host_scan_your_computer: 'Scan the code on the computer',
      manual_entry_title: 'Or type the digits below it.',
      manual_entry_instruction: 'Code',
      manual_entry_button_caption: 'Connect',
      open_camera_stream_button_caption: 'Open the camera',
    },
    allowManualInput: true,
    noAutoCameraStream: true,
  },
  'without a camera': { closeButton: { id: 'close', caption: 'Cancel' } },
})
