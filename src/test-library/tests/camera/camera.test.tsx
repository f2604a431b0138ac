/*
 * Checks how the camera tests behave while a camera opens, is refused or is the wrong one, and
 * while recognition loads. Each case replaces the source of the camera, starts a run with
 * tryTests, moves the fake clock forward and then looks at the screen or the results.
 */
import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { seconds, tryTests } from '../../try-test.testing.tsx'
import { CameraObjectRecognition } from './camera-object-recognition.tsx'
import { MirrorScreenCracks } from './mirror-screen-cracks.tsx'
import { MirrorScreenDamage } from './mirror-screen-damage.tsx'
import { ScreenDamage } from './screen-damage.tsx'

beforeEach(() => {
  vi.useFakeTimers()
  // This worker takes messages and never answers, so whatever waits for it stays unready until a
  // time limit ends the wait.
  vi.stubGlobal(
    'Worker',
    class extends EventTarget {
      postMessage() {}
      terminate() {}
    },
  )
})

// Only a camera known to face the user is wrong. For 'user' the permission text must be found, so
// the comparison with null gives false; without a facing mode the track has no getSettings at all
// and is accepted.
test.each([
  ['user', false],
  ['environment', true],
  [undefined, true],
])('for the camera at the back, a phone may open one that faces "%s": %s', async (facingMode, isRight) => {
  // Playing succeeds at once, so the outcome depends on the stream alone.
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  // A host app's own stream need not tell which it is.
  const track = { stop() {}, ...(facingMode && { getSettings: () => ({ facingMode }) }) }
  const stream = { getTracks: () => [track], getVideoTracks: () => [track] }
  vi.stubGlobal('qorMediaDevices', { getUserMedia: async () => stream })
  const run = tryTests({ CameraObjectRecognition })
  await seconds(3)
  expect(screen.queryByText(/allow camera permission/) === null).toBe(isRight)
  // Nothing ends the search here, so the run is aborted and awaited before the next case begins.
  run.abort()
  await run.results
})

const refuse = () => Promise.reject(new DOMException('No', 'NotAllowedError'))
const { Skipped, Fail, NotSupported } = TestResultCode

// The promise in the first row never settles, so Skip has to be there while the camera is still
// opening. In the other rows access is denied the way a browser does it.
test.each([
  ['CameraObjectRecognition while the camera opens', { CameraObjectRecognition }, () => new Promise(() => {})],
  ['CameraObjectRecognition', { CameraObjectRecognition }, refuse],
  ['MirrorScreenCracks', { MirrorScreenCracks }, refuse],
  ['MirrorScreenDamage', { MirrorScreenDamage }, refuse],
])('whoever allows no camera can skip %s', async (_, tests, getUserMedia) => {
  vi.stubGlobal('qorMediaDevices', { getUserMedia })
  // Both places a camera can come from get the same function, so it doesn't matter which of them a
  // test asks.
  vi.stubGlobal('navigator', { ...navigator, mediaDevices: { getUserMedia } })
  const display = { getAutoBrightnessState: async () => true, getScreenBrightnessLevel: async () => 50 }
  const host = { getIdentifiers: () => VantrelEmitter.immediate({}) }
  const api = { deviceManager: { defaultDevice: { query: async () => ({}) } }, display, host }
  const run = tryTests(tests, { api })
  await seconds(3)
  fireEvent.click(screen.getByText('Skip'))
  expect(await run.results).toMatchObject([{ result: Skipped }])
})

test('what recognises things may take long to load, but not for ever', async () => {
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  const stream = { getTracks: () => [], getVideoTracks: () => [] }
  vi.stubGlobal('qorMediaDevices', { getUserMedia: async () => stream })
  const run = tryTests({ CameraObjectRecognition }, { params: { allowSkip: false } })
  const results = vi.fn()
  void run.results.then(results)
  // Nothing may be reported after 110 seconds, but the result must be there after 130, so the
  // limit lies in between. The expected calls are nested: one call, with one argument, which is
  // the list of one result.
  await seconds(110)
  expect(results).not.toHaveBeenCalled()
  await seconds(20)
  expect(results.mock.calls).toMatchObject([[[{ result: NotSupported }]]])

  const api = { net: { isConnected: () => VantrelEmitter.immediate(true) } }
  // ScreenDamage is held to the same span by its loading text, which has to be gone after 130
  // seconds.
  const damage = tryTests({ ScreenDamage }, { api })
  await seconds(110)
  expect(screen.queryByText('Loading...')).toBeTruthy()
  await seconds(20)
  expect(screen.queryByText('Loading...')).toBe(null)
  damage.abort()
})

test('a refused camera fails in time where nothing can be pressed', async () => {
  vi.stubGlobal('qorMediaDevices', { getUserMedia: refuse })
  // Without skip, fail or retry buttons only the passing of time can move the test on. After 41
  // seconds Next has to be there, and pressing it reports the failure.
  const params = { allowSkip: false, showFailAndContinueButton: false, showPermissionRetryButton: false }
  const run = tryTests({ CameraObjectRecognition }, { params })
  await seconds(41)
  fireEvent.click(screen.getByText('Next'))
  expect(await run.results).toMatchObject([{ result: Fail }])
})
