import { useState } from 'react'
import { sleep } from '#shared'
import { defineTest } from '../../../registry/define-test.ts'
import { ListeningQuiz, openToneGenerator, randomWhole } from '../../../widgets/index.ts'
import { beepParams, beepStrings } from './beep-params.ts'
import { drawOptions } from './draw-options.ts'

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

/** Has the customer count beeps that the page plays by itself. Volumes are in decibels here. */
export const AudioTestWeb = defineTest({ defaultParams }, ({ params, done, event }) => {
  const [count] = useState(() => randomWhole(params.randomNumberRange))
  const [options, setOptions] = useState<number[]>([])
  async function play(signal: AbortSignal): Promise<void> {
    const { beepFrequency: frequency, beepLength: length, beepVolume: volume } = params
    setOptions(drawOptions(params, count))
    const generator = openToneGenerator(signal)
    await sleep(params.waitTimeBeforeStartPlaying, signal)
    for (let played = 0; played < count && params.audioSource === 'loudspeaker'; played += 1) {
      await generator.play({ frequency, length, volume })
      await sleep(params.audioSleepLength, signal)
    }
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
