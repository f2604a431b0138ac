/*
 * Registers a quiz on how many beeps the page itself has just made. The count is drawn once, and a
 * play first draws the answers around it, then sounds that many beeps.
 */
import { useState } from 'react'
import { defineTest } from '../../../registry/define-test.ts'
import { ListeningQuiz, randomWhole } from '../../../widgets/index.ts'
import { beepParams, beepStrings } from './beep-params.ts'
import { drawOptions } from './draw-options.ts'
import { playBeeps } from './play-beeps.ts'

const defaultParams = {
  ...beepParams,
  beepLength: 200,
  previewPopupParams: {
    image: '',
    buttons: [
      { id: 'start', label: 'start loudspeaker test' },
      { id: 'skip', label: 'skip loudspeaker test' },
    ],
  },
  strings: beepStrings,
}

/** Has the customer count beeps that the page plays by itself. */
export const AudioTestWeb = defineTest({ defaultParams }, ({ params, done, event }) => {
  // The initializer runs on mount alone, so a replay beeps as often as before.
  const [count] = useState(() => randomWhole(params.randomNumberRange))
  const [options, setOptions] = useState<number[]>([])
  const play = (signal: AbortSignal) => {
    // Until this runs there are no options, and `indexOf` below gives -1.
    setOptions(drawOptions(params, count))
    return playBeeps(params, count, signal)
  }
  return (
    <ListeningQuiz
      params={params}
      done={done}
      event={event}
      play={play}
      options={options.map(String)}
      correct={options.indexOf(count)}
      areShort
    />
  )
})
