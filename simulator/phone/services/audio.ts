/*
 * Answers the audio requests of an app from the phone's shared state. Volumes are stored as
 * percentages per kind of sound, and requests that count in levels are converted on the way in and
 * out. Tones and vibration are played for real where the browser can, and are marked in the state
 * for as long as they last.
 */
import { AudioOutput, RingerMode, type serviceTables, type ToneParameters } from '#native/services'
import type { Call, Handlers } from '../handlers.ts'
import type { PhoneState, Sound } from '../phone-state.ts'

declare module '../phone-state.ts' {
  interface PhoneState {
    /** What plays a tone right now. */
    sounding?: 'earpiece' | 'loudspeaker' | undefined
  }
}

/** Volume levels that the phone has, the lowest being silence. */
const levels = 15

/**
 * Three outputs share `media`, so setting the loudspeaker also changes what the headphones report.
 */
const soundOf: Record<AudioOutput, Sound> = {
  [AudioOutput.Unknown]: 'media',
  [AudioOutput.Earpiece]: 'voice',
  [AudioOutput.Loudspeaker]: 'media',
  [AudioOutput.Headphones]: 'media',
}

/**
 * Keeps the volume within 0 and 100, so 120 becomes 100, and leaves the other kinds as they are.
 */
const setVolume = ({ now, change }: Call, output: AudioOutput, percent: number) =>
  change({ volumes: { ...now.volumes, [soundOf[output]]: Math.min(Math.max(percent, 0), 100) } })

type Speaker = PhoneState['sounding']

/** Plays a real tone where the browser can, and shows it where nobody can hear. */
async function playTone({ frequency, duration, volumeLevel }: ToneParameters, sounding: Speaker, call: Call) {
  const context = globalThis.AudioContext && new AudioContext()
  if (context) {
    const tone = new OscillatorNode(context, { frequency })
    // The earpiece is four times quieter: volume 80 gives a gain of 0.2 there and 0.8 on the
    // loudspeaker.
    const gain = Math.min(volumeLevel, 100) / (sounding === 'earpiece' ? 400 : 100)
    tone.connect(new GainNode(context, { gain })).connect(context.destination)
    tone.start()
  }
  call.change({ sounding })
  // `duration` is in seconds, the wait in milliseconds.
  await call.stopped(duration * 1000)
  call.change({ sounding: undefined })
  await context?.close()
}

export const audio: Handlers<typeof serviceTables.audio> = {
  playToneEarpiece: ({ params }, call) => playTone(params, 'earpiece', call),
  playToneLoudspeaker: ({ params }, call) => playTone(params, 'loudspeaker', call),
  playToneToHDMIDevice() {
    throw new Error('No display is connected')
  },
  getDeviceVolumeByPercent: ({ audioSource }, { now }) => now.volumes[soundOf[audioSource]],
  // Rounds to a whole level: 50 percent is 7.5 of 15 and reads as 8.
  getDeviceVolumeByLevel: ({ audioSource }, { now }) => Math.round((now.volumes[soundOf[audioSource]] / 100) * levels),
  setDeviceVolumeByPercent: ({ audioSource, volumeLevelToSet }, call) => setVolume(call, audioSource, volumeLevelToSet),
  setDeviceVolumeByLevel: ({ audioSource, volumeLevelToSet }, call) =>
    setVolume(call, audioSource, (volumeLevelToSet / levels) * 100),
  async vibrateDevice({ durationMs }, { change, stopped }) {
    globalThis.navigator?.vibrate?.(durationMs)
    change({ vibrating: true })
    await stopped(durationMs)
    // Zero ends a vibration that is still going when the request is stopped early.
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
