import { testStates } from '../../test-states.testing.ts'

const withFlash = { 'camera.getAvailableFlashDevices': [1, 0] }
const withFrontFlash = { 'camera.getAvailableFlashDevices': [0] }
const asSheets = { snackbarOptions: { defaultVariant: 'slideup' } }
const testEnd = {
  variant: 'fullscreen',
  title: { fail: 'Your flash needs a repair' },
  description: { default: 'Visit a store near you. They will know what to do.' },
  buttonCaption: 'Got it',
}

export const flash = testStates('FlashTest', {
  lit: { phone: withFlash },
  question: { phone: withFlash, after: [10] },
  'question in a sheet': { phone: withFlash, params: asSheets, after: [10] },
  works: { phone: withFrontFlash, after: [10, 'Yes'] },
  'no flash': { phone: { 'camera.getAvailableFlashDevices': [] } },
  'result page': { phone: { 'camera.getAvailableFlashDevices': [] }, params: { snackbarOptions: { testEnd } } },
  offline: {
    phone: { 'net.isConnected': false },
    params: { requireInternetConnection: { instructions: 'This test needs the internet. Please connect your phone.' } },
  },
  'result card': {
    phone: withFrontFlash,
    params: {
      fullscreenTestResultParams: {
        props: { Pass: { caption: 'One more thing that works', imageSrc: './images/tests/flash.svg' } },
        slideupMode: true,
        timeout: 60_000,
      },
    },
    after: [10, 'Yes', 'Next'],
  },
  'explained before, as a dialog': {
    params: {
      previewPopupParams: { image: './images/tests/flash.svg', buttons: [{ id: 'start', label: 'Start' }] },
      strings: { previewPopupTitle: 'Flash test', previewPopupContent: 'Please look at the back of your phone.' },
    },
  },
  explained: {
    params: {
      previewPopupParams: {
        image: './images/tests/flash.svg',
        fullScreen: true,
        useNewDesign: true,
        buttons: [
          { id: 'start', label: 'Start' },
          { id: 'skip', label: 'Skip' },
        ],
      },
      strings: {
        previewPopupTitle: 'Flash test',
        previewPopupContent: "We'll turn on each flash of your phone for five seconds and ask you whether it lit up.",
      },
    },
  },
})

export const qr = testStates('QR', { shown: { params: { qrCodeValue: '4f9c1c9e-0f9e-4a9c-8f25-58c5a4f5f1b2' } } })
