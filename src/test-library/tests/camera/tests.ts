/*
 * Maps the names of the camera tests to functions that load them by dynamic import, so the table
 * itself pulls in none of them.
 */
import type { TestTable } from '../../registry/define-test.ts'

export const tests: TestTable = {
  CameraObjectRecognition: () => import('./camera-object-recognition.tsx'),
  CameraObjectRecognitionV2: () => import('./camera-object-recognition-v2.tsx'),
  MirrorScreenCracks: () => import('./mirror-screen-cracks.tsx'),
  MirrorScreenDamage: () => import('./mirror-screen-damage.tsx'),
  ScreenDamage: () => import('./screen-damage.tsx'),
  ScreenMirror: () => import('./screen-mirror.tsx'),
}
