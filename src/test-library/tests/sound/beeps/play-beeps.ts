import { sleep } from '#shared'
import { openToneGenerator } from '../../../widgets/index.ts'
import type { beepParams } from './beep-params.ts'

type BeepParams = Pick<
  typeof beepParams,
  'audioSource' | 'beepFrequency' | 'beepLength' | 'beepVolume' | 'audioSleepLength' | 'waitTimeBeforeStartPlaying'
>

/** Has the page itself beep, where the phone's own service is not there. The volume is in decibels: above 0 it is as loud as that. */
export async function playBeeps(params: BeepParams, count: number, signal: AbortSignal): Promise<void> {
  const { beepFrequency: frequency, beepLength: length, beepVolume: volume } = params
  const generator = openToneGenerator(signal)
  await sleep(params.waitTimeBeforeStartPlaying, signal)
  for (let played = 0; played < count && params.audioSource === 'loudspeaker'; played += 1) {
    await generator.play({ frequency, length, volume })
    await sleep(params.audioSleepLength, signal)
  }
}
