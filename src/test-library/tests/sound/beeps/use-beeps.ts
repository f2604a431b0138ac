/*
 * Runs the sounding half of a counting quiz on the phone. A play checks for support, publishes
 * fresh answers, waits, has obstacles cleared and only then beeps or vibrates. Count, answers and
 * obstacle are React state, so the quiz renders again as they change. The abort signal is handed
 * through every waiting step.
 */
import { useState } from 'react'
import type { VantrelInstance } from '#device'
import { sleep, TestResultCode, unlessAborted, whenAborted } from '#shared'
import type { TestProps } from '../../../registry/define-test.ts'
import { log, randomWhole, resultOfRefusal, untilOver } from '../../../widgets/index.ts'
import { type Obstacle, openObstacles } from '../obstacles.ts'
import type { beepParams } from './beep-params.ts'
import { drawOptions } from './draw-options.ts'

type BeepParams = typeof beepParams

/** The phone beeps or vibrates a few times, as often again for who asks for it, and offers other numbers each time. */
export function useBeeps({ params, vantrel, done }: Pick<TestProps<BeepParams>, 'params' | 'vantrel' | 'done'>) {
  // Fixed for the life of the component, so a replay can be compared with the first play.
  const [count] = useState(() => randomWhole(params.randomNumberRange))
  const [options, setOptions] = useState<number[]>([])
  const [obstacle, setObstacle] = useState<Obstacle>()

  /** Some phones have no such speaker or motor. */
  const missIt = (error: unknown) => {
    // Only a refusal that means "not supported" ends the test; other errors go on to the caller of
    // `play`.
    if (resultOfRefusal(error) !== TestResultCode.NotSupported) throw error
    done(TestResultCode.NotSupported)
  }

  async function play(signal: AbortSignal): Promise<void> {
    const { useVibration, audioSource, waitTimeBeforeStartPlaying } = params
    if (useVibration && !(await canVibrate(vantrel, signal))) {
      log('Cancelling test, Vibration sensor is not supported')
      return done(TestResultCode.NotSupported)
    }
    // The 0 is offered as a wrong answer, for those who noticed nothing. It can give way if the
    // right number was not drawn and takes its place.
    setOptions(drawOptions(params, count, 0))
    await sleep(waitTimeBeforeStartPlaying, signal)
    const obstacles = openObstacles(vantrel, signal, setObstacle)
    if (useVibration) {
      await obstacles.ensureDeviceIsNotMuted()
      return vibrate(params, count, vantrel, signal).catch(missIt)
    }
    await obstacles.ensureVolumeIsOn()
    if (audioSource === 'headphones') await obstacles.ensureHeadphones(true)
    await beep(params, count, vantrel, signal).catch(missIt)
  }
  return { count, options, obstacle, play }
}

async function canVibrate({ api }: VantrelInstance, signal: AbortSignal): Promise<boolean> {
  // Only an explicit `false` counts as no motor; an undefined answer lets the test go on.
  return (await unlessAborted(signal, api.audio.isVibratorAvailable())) !== false
}

async function beep(params: BeepParams, count: number, { api }: VantrelInstance, signal: AbortSignal): Promise<void> {
  const { audioSource, beepVolume, beepFrequency, beepLength, audioSleepLength } = params
  if (!['loudspeaker', 'earpiece', 'headphones'].includes(audioSource)) return
  // The length is divided by 1000 here: 1000 ms becomes a duration of 1.
  const tone = { volumeLevel: beepVolume, frequency: beepFrequency, duration: beepLength / 1000 }
  for (let played = 0; played < count; played += 1) {
    const { audio } = api
    const call = audioSource === 'earpiece' ? audio.playToneEarpiece(tone) : audio.playToneLoudspeaker(tone)
    await untilOver(call, signal)
    await sleep(audioSleepLength, signal)
  }
}

/** Pages do it by themselves where they can. */
async function vibrate(
  params: BeepParams,
  count: number,
  { api }: VantrelInstance,
  signal: AbortSignal,
): Promise<void> {
  const { vibrationLength, vibrationSleepLength } = params
  // Vibration and pause alternate: a count of 2 with 500 and 150 gives [500, 150, 500, 150].
  const pattern = Array.from({ length: count }, () => [vibrationLength, vibrationSleepLength]).flat()
  // A false or absent `navigator.vibrate` leads to the loop below, which asks the phone for one
  // vibration at a time.
  if (navigator.vibrate?.(pattern)) {
    whenAborted(signal, () => void navigator.vibrate(0))
    // `navigator.vibrate` returns at once, so this waits out the pattern: 2 * (500 + 150) = 1300
    // ms.
    return sleep(count * (vibrationLength + vibrationSleepLength), signal)
  }
  for (let felt = 0; felt < count; felt += 1) {
    await untilOver(api.audio.vibrateDevice(vibrationLength), signal)
    await sleep(vibrationSleepLength, signal)
  }
}
