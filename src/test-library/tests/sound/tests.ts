/*
 * Maps the name of each sound test to a function that imports its module, so a module is fetched
 * when its function is first called. Tests that live in one module share a loader, as AudioTest
 * and VibrationTest do.
 */
import type { TestTable } from '../../registry/define-test.ts'

const beeps = () => import('./beeps/audio-test.tsx')
const beepsV2 = () => import('./beeps/audio-test-v2.tsx')
const microphone = () => import('./microphone/microphone-test.tsx')

export const tests: TestTable = {
  AudioTest: beeps,
  AudioTestV2: beepsV2,
  AudioTestV3: () => import('./slot-machine/audio-test-v3.tsx'),
  AudioTestWeb: () => import('./beeps/audio-test-web.tsx'),
  VibrationTest: beeps,
  VibrationTestV2: beepsV2,
  MicrophoneTest: microphone,
  MicrophoneTestV2: () => import('./microphone/microphone-test-v2.tsx'),
  MicrophoneTestWeb: microphone,
  SoundAnalyser: () => import('./sound-analyser.tsx'),
  SoundGenerator: () => import('./sound-generator.tsx'),
}
