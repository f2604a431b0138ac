import { useState } from 'react'
import { sleep } from '#shared'
import { defineTest } from '../../registry/define-test.ts'
import { imageResources, ListeningQuiz, openToneGenerator, randomWhole } from '../../widgets/index.ts'

const defaultParams = {
  options: ['both the buttons works', 'only down works', 'only up  works', 'the buttons does not work'],
  /** Counted from 1. */
  correctAnswer: 1,
  /** To answer, in milliseconds. */
  testTimeout: 40_000,
  disableTimeout: false,
  allowSkip: true,
  instructionImage: imageResources.headphones,
  waitingForHeadphonesImage: imageResources.headphones,
  background: '#fff',
  /** Others play nothing. */
  audioSource: 'loudspeaker',
  /** In Hertz. */
  beepFrequency: 2000,
  /** In milliseconds. */
  beepLength: 200,
  audioSleepLength: 450,
  waitTimeBeforeStartPlaying: 1000,
  /** In decibels. What is above 0 is as loud as that. */
  beepVolume: 100,
  /** Of beeps. */
  randomNumberRange: { min: 10, max: 10 },
  useVibration: false,
  numberOfOptions: 4,
  vibrationLength: 500,
  vibrationSleepLength: 150,
  previewPopupParams: {
    image: '',
    buttons: [
      {
        id: 'start',
        label:
          'start volume test please press the up && after it the down volume buttons when the sound start and hear if the volume is take effect',
      },
      { id: 'skip', label: 'skip volume test' },
    ],
  },
  strings: {
    testInstructionsCaption: 'press the volume up then the down',
    testCaption: 'Volume check',
    testSelectCaption: 'How did the buttons take effect?',
    acceptSelectedOption: 'Continue',
    testSkipButtonHeader: 'if your phone speaker is broken you can skip',
    testSkipButton: 'Skip',
    waitForHeadphonesCaption: '',
    turnUpVolumeMessage: 'Turn Sound ON',
    turnUpVolumeSubMessage:
      'Please turn the sound on your phone on to complete this check. This is so you can hear the beeps.',
  },
}

/** Beeps while the customer presses the volume keys, and asks what that did. */
export const PhysicalButtonsTestWeb = defineTest({ defaultParams }, ({ params, done, event }) => {
  const { randomNumberRange: range, audioSource, beepFrequency, beepLength, beepVolume } = params
  const [beeps] = useState(() => randomWhole(range))
  async function play(signal: AbortSignal): Promise<void> {
    const generator = openToneGenerator(signal)
    await sleep(params.waitTimeBeforeStartPlaying, signal)
    if (audioSource !== 'loudspeaker') return
    for (let played = 0; played < beeps; played += 1) {
      await generator.play({ frequency: beepFrequency, length: beepLength, volume: beepVolume })
      await sleep(params.audioSleepLength, signal)
    }
  }
  return (
    <ListeningQuiz
      params={params}
      done={done}
      event={event}
      play={play}
      options={params.options}
      correct={params.correctAnswer - 1}
    />
  )
})
