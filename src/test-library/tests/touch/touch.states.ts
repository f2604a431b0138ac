import { testStates } from '../../test-states.testing.ts'

const colours = { gridColor: '#ffffff', brushColor: '#1E2F97', backgroundColor: '#000000' }
const zigzag: [number, number][] = [10, 30, 50].flatMap(y => [
  [1, y],
  [99, y],
])
const asPage = {
  testEnd: { variant: 'fullscreen', title: { pass: 'Your screen feels you', default: 'Have it looked at' } },
}

export const touchscreen = testStates('Touchscreen', {
  waiting: { params: { ...colours, allowSkip: true } },
  painting: { params: colours, after: [zigzag] },
  'out of time': { params: colours, after: [zigzag, 30] },
})
export const touchscreenV2 = testStates('TouchscreenV2', {
  waiting: { params: { flickerAtStart: true } },
  'out of time': { after: [zigzag, 30] },
  failed: { after: [zigzag, 30, 'done'], params: { snackbarOptions: asPage } },
})
export const touchDetection = testStates('TouchDetection', { waiting: {} })
export const multiTouch = testStates('MultiTouch', { waiting: {}, 'out of time': { after: [21] } })
export const multiTouchV2 = testStates('MultiTouchV2', {
  passed: { params: { amountOfTouchesToPass: 1 }, after: [[[30, 60]]] },
  'out of time': { after: [11], params: { snackbarOptions: { defaultVariant: 'slideup' } } },
})
export const touchAccuracy = testStates('TouchAccuracy', {
  waiting: {},
  picture: {
    params: {
      targetIsIcon: true,
      targetIcon: { icon: './images/tests/bullseye.svg', iconType: 'uri' },
      allowSkip: false,
    },
  },
  'out of time': { after: [21] },
})
export const touchAccuracyV2 = testStates('TouchAccuracyV2', {
  waiting: {},
  passed: { params: { accuracy: 2000, amountOfTouchesToPass: 1 }, after: [[[50, 50]]] },
})
const ringing = { 'audio.isSilentSwitchOn': false }
export const vibration = testStates('Vibration', {
  measured: { phone: ringing },
  muted: { phone: { 'audio.isSilentSwitchOn': true }, after: [1] },
  asked: { phone: ringing, after: [7, 5] },
  'no answer': { phone: ringing, after: [7, 20] },
})
