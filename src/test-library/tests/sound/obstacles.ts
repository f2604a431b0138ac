import type { VantrelInstance } from '#device'
import { AudioOutput } from '#native/services'
import { readOr, sleep, unlessAborted, whenAborted } from '#shared'
import { isIosOperationalSystem } from '../../widgets/index.ts'

/** What keeps the customer from hearing the phone, or the phone from hearing the customer. */
export type Obstacle = 'volume' | 'ringer' | 'headphones'

/** Between two looks at what the phone has no word for, in milliseconds. */
const lookAgain = 1000

/** Waits until an obstacle is gone, and tells which one it waits for. Once the signal aborts, it waits for ever. */
export function openObstacles(
  { api }: VantrelInstance,
  signal: AbortSignal,
  tell: (obstacle: Obstacle | undefined) => void,
) {
  const { audio } = api
  async function whileThere(obstacle: Obstacle, isThere: () => Promise<boolean>): Promise<void> {
    while (await unlessAborted(signal, isThere())) {
      tell(obstacle)
      await sleep(lookAgain, signal)
    }
    tell(undefined)
  }
  return {
    /** Only iPhones play their tones as loud as the customer has set them, or not at all. */
    async ensureVolumeIsOn(): Promise<void> {
      if (!isIosOperationalSystem()) return
      await whileThere('volume', async () => {
        const [percent, isSilent] = await Promise.all([
          audio.getDeviceVolume(AudioOutput.Unknown),
          audio.isSilentSwitchOn(),
        ])
        return percent === 0 || isSilent
      })
    },
    /** A phone that doesn't say whether it is muted counts as one that isn't. */
    ensureDeviceIsNotMuted: () => whileThere('ringer', () => readOr(false, () => audio.isSilentSwitchOn())),
    /** Waits until headphones are plugged in, or until they are not. */
    async ensureHeadphones(arePlugged: boolean): Promise<void> {
      if ((await unlessAborted(signal, audio.isHeadphoneConnected())) === arePlugged) return
      tell('headphones')
      const listening = audio.listenToHeadphonesStateChanges(-1)
      const forget = whenAborted(signal, () => void listening.callStop())
      const changed = new Promise<void>((resolve, reject) => {
        listening.headphoneStateChanged(({ isHeadsetPlugged }) => {
          if (isHeadsetPlugged === arePlugged) resolve()
        })
        listening.promise().catch(reject)
      })
      await unlessAborted(signal, changed)
      forget()
      void listening.callStop()
      tell(undefined)
    },
  }
}
