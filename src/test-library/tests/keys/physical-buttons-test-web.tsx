/*
 * Plays a number of beeps while the customer tries the volume keys, then lets ListeningQuiz ask
 * which of the options describes the effect. No key press is listened for here; the outcome rests
 * on the chosen answer.
 */
import { useState } from 'react'
import { defineTest } from '../../registry/define-test.ts'
import { ListeningQuiz, randomWhole } from '../../widgets/index.ts'
import { beepParams } from '../sound/beeps/beep-params.ts'
import { playBeeps } from '../sound/beeps/play-beeps.ts'

/**
 * The test's own values follow the spread, so they win over beepParams of the same name. The quiz
 * gets correctAnswer less one: 1 becomes index 0, "both the buttons works".
 */
const defaultParams = {
  ...beepParams,
  options: ['both the buttons works', 'only down works', 'only up  works', 'the buttons does not work'],
  /** Counted from 1. */
  correctAnswer: 1,
  beepLength: 200,
  randomNumberRange: { min: 10, max: 10 },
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
  // Drawn once, in the state's initialiser, so that rendering again does not change the number of
  // beeps and a repeated play uses the same count.
  const [count] = useState(() => randomWhole(params.randomNumberRange))
  return (
    <ListeningQuiz
      params={params}
      done={done}
      event={event}
      play={signal => playBeeps(params, count, signal)}
      options={params.options}
      correct={params.correctAnswer - 1}
    />
  )
})
