/*
 * Maps each test name to a function that imports its module on demand, so a test's code isn't
 * loaded until it is asked for.
 */
import type { TestTable } from '../../registry/define-test.ts'

/**
 * Names that share a function get the same module.
 */
const touchscreen = () => import('./touchscreen.tsx')
const multiTouch = () => import('./multi-touch.tsx')
const touchAccuracy = () => import('./touch-accuracy.tsx')

export const tests: TestTable = {
  Touchscreen: touchscreen,
  TouchscreenV2: touchscreen,
  TouchscreenV3: () => import('./coins/touchscreen-v3.tsx'),
  TouchDetection: () => import('./touch-detection.tsx'),
  MultiTouch: multiTouch,
  MultiTouchV2: multiTouch,
  TouchAccuracy: touchAccuracy,
  TouchAccuracyV2: touchAccuracy,
  TouchAccuracyV3: () => import('./moles/touch-accuracy-v3.tsx'),
  Vibration: () => import('./vibration.tsx'),
}
