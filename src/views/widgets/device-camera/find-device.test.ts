import { expect, test, vi } from 'vitest'
import type { CameraSettings, DeviceCapture } from './camera-settings.ts'
import { findDevice } from './find-device.ts'
import type { BoundingBox, DetectedObject } from './object-detection.ts'

const here: BoundingBox = [100, 50, 400, 600]
const phone = (bbox = here, score = 0.7): DetectedObject => ({ bbox, score, class: 'cell phone' })

/** Has the camera see these objects, look by look, and answers what it told. */
async function watch(looks: (DetectedObject | undefined)[], settings: CameraSettings = {}, srcObject = {}) {
  vi.useFakeTimers()
  const cuts: number[][] = []
  const canvas = {
    getContext: () => ({
      drawImage: (_: unknown, ...cut: number[]) => void (cut.length > 2 && cuts.push(cut.slice(0, 4))),
    }),
    toBlob: (tell: (blob: Blob) => void) => tell(new Blob(['picture'])),
  }
  vi.stubGlobal('document', { createElement: () => ({ ...canvas }) })
  const told: unknown[] = []
  const over = new AbortController()
  const finding = findDevice({
    video: {
      ...{ srcObject, videoWidth: 1280, videoHeight: 720, readyState: 4 },
      ...{ pause() {}, play: async () => {} },
    } as HTMLVideoElement,
    detector: { detect: async () => [looks.shift()].filter(object => object !== undefined) },
    settings: () => ({
      numberOfConsecutiveCellPhoneDetections: 2,
      onCellPhoneDetectionProgress: percent => told.push(percent),
      onCellPhoneDetectionProgressReset: () => told.push('reset'),
      onCellPhoneDetectionNotCloseEnough: () => told.push('too far'),
      onBeforeCapture: async place => told.push(`picture ${place}`),
      ...settings,
    }),
    onObjects() {},
    closeCamera: () => told.push('closed'),
    signal: over.signal,
  })
  const done = finding.catch(({ message }) => void told.push(message))
  const count = looks.length
  await vi.advanceTimersByTimeAsync(50 * count + 10)
  over.abort()
  return { told, cuts, done }
}

test.each<[string, (DetectedObject | undefined)[], CameraSettings, unknown[]]>([
  ['a miss begins anew', [phone(), undefined, phone()], {}, [50, 'reset', 50]],
  [
    'a few misses are forgiven',
    [phone(), undefined, undefined, undefined],
    { consecutiveCellPhoneDetectionMargin: 2 },
    [50, 'reset'],
  ],
  ['a phone at the edge is a miss', [phone([9, 50, 400, 600]), phone([900, 50, 370, 600])], {}, ['reset', 'reset']],
  ['other things are none', [{ ...phone(), class: 'cup' }, phone(here, 0.4)], {}, ['reset', 'reset']],
  ['a small phone is too far', [phone()], { deviceDetectionRectPortionThreshold: 0.3 }, ['too far', 'reset']],
])('%s', async (_, looks, settings, expected) => {
  expect((await watch(looks, settings)).told).toEqual(expected)
})

test('a camera that another app took away is not blamed on the phone before it', async () => {
  expect((await watch([phone(), phone()], {}, { active: false })).told).toEqual(['The camera was taken away'])
})

test('pictures that nobody likes let the search go on', async () => {
  const approvePredictionInput = vi.fn(async (_: DeviceCapture[]) => false)
  const settings = { approvePredictionInput, numberOfDeviceDetectionCaptures: 2 }
  const { told, cuts } = await watch([phone(), phone(), phone()], settings)
  expect(told).toEqual([50, 100, 'picture 0', 'picture 1', 'reset', 50])
  expect(cuts[0]).toEqual([90, 40, 420, 620])
  expect(approvePredictionInput.mock.calls[0]?.[0]).toMatchObject([
    { detectedBbox: here, isPhoneDetected: true },
    { detectedBbox: here },
  ])
})

test('a second look decides where the phone is', async () => {
  const approvePredictionInput = vi.fn(async (_: DeviceCapture[]) => false)
  const [near, far]: BoundingBox[] = [
    [120, 60, 400, 600],
    [300, 50, 400, 600],
  ]
  const settings = { approvePredictionInput, detectCapturedDevice: true, secondDetectionTries: 2 }
  await watch([phone(), phone(), phone(far), phone(near)], settings)
  await watch([phone(), phone(), phone(far), undefined], settings)
  expect(approvePredictionInput.mock.calls.map(([[capture]]) => capture)).toMatchObject([
    { detectedBbox: near, isPhoneDetected: true, debugData: { reDetectInfo: { numberOfAttempts: 2 } } },
    { detectedBbox: far, isPhoneDetected: false, debugData: { originalBbox: here } },
  ])
})

test('the search has a time that starts anew with each find', async () => {
  const onDeviceDetectionTimeout = vi.fn()
  const settings = { deviceDetectionTimeout: 120, onDeviceDetectionTimeout, numberOfConsecutiveCellPhoneDetections: 9 }
  const found = await watch([phone(), phone(), phone(), phone()], settings)
  expect([found.told.at(-1), onDeviceDetectionTimeout.mock.calls]).toEqual([(4 / 9) * 100, []])
  const lost = await watch([phone(), undefined, undefined, undefined], settings)
  await lost.done
  expect([lost.told.at(-1), onDeviceDetectionTimeout.mock.calls]).toEqual(['closed', [[]]])
})
