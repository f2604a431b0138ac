import { AudioOutput, RingerMode, type serviceTables } from '#native/services'
import type { Call, Handlers } from '../handlers.ts'
import type { Sound } from '../phone-state.ts'

/** Volume levels that the phone has, the lowest being silence. */
const levels = 15

const soundOf: Record<AudioOutput, Sound> = {
  [AudioOutput.Unknown]: 'media',
  [AudioOutput.Earpiece]: 'voice',
  [AudioOutput.Loudspeaker]: 'media',
  [AudioOutput.Headphones]: 'media',
}

const setVolume = ({ now, change }: Call, output: AudioOutput, percent: number) =>
  change({ volumes: { ...now.volumes, [soundOf[output]]: Math.min(Math.max(percent, 0), 100) } })

/** Plays a real tone where the browser can. */
async function playTone({ frequency, duration }: { frequency: number; duration: number }, volume: number, call: Call) {
  const context = globalThis.AudioContext && new AudioContext()
  if (context) {
    const tone = new OscillatorNode(context, { frequency })
    tone.connect(new GainNode(context, { gain: volume / 100 })).connect(context.destination)
    tone.start()
  }
  await call.stopped(duration * 1000)
  await context?.close()
}

export const audio: Handlers<typeof serviceTables.audio> = {
  playToneEarpiece: ({ params }, call) => playTone(params, call.now.volumes.voice / 4, call),
  playToneLoudspeaker: ({ params }, call) => playTone(params, call.now.volumes.media, call),
  playToneToHDMIDevice() {
    throw new Error('No display is connected')
  },
  getDeviceVolumeByPercent: ({ audioSource }, { now }) => now.volumes[soundOf[audioSource]],
  getDeviceVolumeByLevel: ({ audioSource }, { now }) => Math.round((now.volumes[soundOf[audioSource]] / 100) * levels),
  setDeviceVolumeByPercent: ({ audioSource, volumeLevelToSet }, call) => setVolume(call, audioSource, volumeLevelToSet),
  setDeviceVolumeByLevel: ({ audioSource, volumeLevelToSet }, call) =>
    setVolume(call, audioSource, (volumeLevelToSet / levels) * 100),
  async vibrateDevice({ durationMs }, { change, stopped }) {
    globalThis.navigator?.vibrate?.(durationMs)
    change({ vibrating: true })
    await stopped(durationMs)
    globalThis.navigator?.vibrate?.(0)
    change({ vibrating: false })
  },
  isVibratorAvailable: () => true,
  isHeadphoneConnected: (_, { now }) => now.headphones,
  listenToHeadphonesStateChanges: ({ durationMs }, { fire, watch }) =>
    watch('headphones', isHeadsetPlugged => fire('headphoneStateChanged', { isHeadsetPlugged }), durationMs),
  isSilentSwitchOn: (_, { now }) => now.ringerMode === RingerMode.Silent,
  getRingerMode: (_, { now }) => now.ringerMode,
  getMicrophoneLocation: () => 'bottom',
}
