import { named, number, request, serviceTable, text } from './service-table.ts'

export enum AudioRequest {
  PlayToneEarpiece,
  GetDeviceVolumeByLevel,
  GetDeviceVolumeByPercent,
  SetDeviceVolumeByLevel,
  SetDeviceVolumeByPercent,
  VibrateDevice,
  PlayToneLoudspeaker,
  IsHeadphoneConnected,
  ListenToHeadphonesStateChanges,
  PlayToneToHDMIDevice,
  IsSilentSwitchOn,
  IsVibratorAvailable,
  GetRingerMode,
  GetMicrophoneLocation,
}

/** Where sound comes out; `Unknown` stands for the output in use. */
export enum AudioOutput {
  Unknown = -1,
  Earpiece,
  Loudspeaker,
  Headphones,
}

export enum RingerMode {
  Silent,
  Vibrate,
  Normal,
}

export interface ToneParameters {
  volumeLevel: number
  /** In hertz. */
  frequency: number
  /** In seconds. */
  duration: number
}

const tone = named<ToneParameters>()('params')
const audioSource = named<AudioOutput>()('audioSource')
const volumeLevelToSet = number('volumeLevelToSet')
/** In milliseconds; -1 until stopped. */
const durationMs = number('durationMs')
const headphoneState = named<{ isHeadsetPlugged: boolean }>()

/** Volume, tones, vibration and headphones. */
export const audio = serviceTable('audio', AudioRequest, {
  playToneEarpiece: request(AudioRequest.PlayToneEarpiece, tone).stops(),
  getDeviceVolumeByLevel: request(AudioRequest.GetDeviceVolumeByLevel, audioSource).answers<number>(),
  getDeviceVolumeByPercent: request(AudioRequest.GetDeviceVolumeByPercent, audioSource).answers<number>(),
  setDeviceVolumeByLevel: request(AudioRequest.SetDeviceVolumeByLevel, volumeLevelToSet, audioSource),
  setDeviceVolumeByPercent: request(AudioRequest.SetDeviceVolumeByPercent, volumeLevelToSet, audioSource),
  vibrateDevice: request(AudioRequest.VibrateDevice, durationMs).stops().convertsErrors(),
  playToneLoudspeaker: request(AudioRequest.PlayToneLoudspeaker, tone).stops(),
  isHeadphoneConnected: request(AudioRequest.IsHeadphoneConnected).answers<boolean>(),
  listenToHeadphonesStateChanges: request(AudioRequest.ListenToHeadphonesStateChanges, durationMs)
    .streams(headphoneState('headphoneStateChanged'))
    .stops(),
  playToneToHDMIDevice: request(AudioRequest.PlayToneToHDMIDevice, text('deviceHandle'), tone).stops(),
  isSilentSwitchOn: request(AudioRequest.IsSilentSwitchOn).answers<boolean>(),
  isVibratorAvailable: request(AudioRequest.IsVibratorAvailable).answers<boolean>(),
  getRingerMode: request(AudioRequest.GetRingerMode).answers<RingerMode>(),
  getMicrophoneLocation: request(AudioRequest.GetMicrophoneLocation).answers<unknown>(),
})
