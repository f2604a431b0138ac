/*
 * Maps each test's name to a function that imports its module, so that its code loads when called
 * for.
 */
import type { TestTable } from '../../registry/define-test.ts'

export const tests: TestTable = {
  DeadPixels: () => import('./pixels/dead-pixels.tsx'),
  DeadPixelsV2: () => import('./pixels/dead-pixels-v2.tsx'),
  ScreenBurnIn: () => import('./burn-in/screen-burn-in.tsx'),
  ScreenBurnInSubjective: () => import('./burn-in/screen-burn-in-subjective.tsx'),
  ScreenBurnInV2: () => import('./ghosts/screen-burn-in-v2.tsx'),
}
