import { screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { seconds, tryTests } from '../../try-test.testing.tsx'
import { CameraObjectRecognition } from './camera-object-recognition.tsx'

test.each([
  ['user', false],
  ['environment', true],
  [undefined, true],
])('for the camera at the back, a phone may open one that faces "%s": %s', async (facingMode, isRight) => {
  vi.useFakeTimers()
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockResolvedValue()
  vi.stubGlobal(
    'Worker',
    class extends EventTarget {
      postMessage() {}
    },
  )
  // A host app's own stream need not tell which it is.
  const track = { stop() {}, ...(facingMode && { getSettings: () => ({ facingMode }) }) }
  const stream = { getTracks: () => [track], getVideoTracks: () => [track] }
  vi.stubGlobal('qorMediaDevices', { getUserMedia: async () => stream })
  const run = tryTests({ CameraObjectRecognition })
  await seconds(3)
  expect(screen.queryByText(/allow camera permission/) === null).toBe(isRight)
  run.abort()
  await run.results
})
