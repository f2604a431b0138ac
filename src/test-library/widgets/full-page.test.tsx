import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { FlashTest } from '../tests/light/flash-test.tsx'
import { ScreenBurnIn } from '../tests/screen/burn-in/screen-burn-in.tsx'
import { ScreenBurnInSubjective } from '../tests/screen/burn-in/screen-burn-in-subjective.tsx'
import { DeadPixels } from '../tests/screen/pixels/dead-pixels.tsx'
import { DeadPixelsV2 } from '../tests/screen/pixels/dead-pixels-v2.tsx'
import { TouchAccuracyV2 } from '../tests/touch/touch-accuracy.tsx'
import { Touchscreen, TouchscreenV2 } from '../tests/touch/touchscreen.tsx'
import { seconds, tryTests } from '../try-test.testing.tsx'

beforeEach(() => {
  vi.useFakeTimers()
  vi.stubGlobal('matchMedia', () => ({ matches: false, addEventListener() {}, removeEventListener() {} }))
})

const tests = {
  ...{ Touchscreen, TouchscreenV2, TouchAccuracyV2, DeadPixels, DeadPixelsV2 },
  ...{ ScreenBurnIn, ScreenBurnInSubjective, FlashTest },
}
test.each(Object.entries(tests))('who can neither see nor touch can leave %s', async (_, Test) => {
  const get = () => VantrelEmitter.immediate({ values: [{ value: '[]' }] })
  const api = {
    device: { info: { get } },
    display: { getDisplayCutoutHeight: async () => 0, getScreenBrightnessLevel: async () => 50 },
    camera: { getAvailableFlashDevices: async () => [0] },
  }
  const run = tryTests({ Test }, { api, params: { allowSkip: false } })
  await seconds(1)
  const button = screen.getByRole('button', { name: 'Skip' })
  button.focus()
  fireEvent.pointerDown(document.querySelector('main') as Element)
  expect(document.activeElement).not.toBe(button)
  fireEvent.click(button)
  expect(await run.results).toMatchObject([{ result: TestResultCode.Skipped }])
})
