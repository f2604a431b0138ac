/*
 * Adds to the audio client one way to read and one to set a volume, each choosing between the
 * client's percent and level operations by a flag. Importing the module also registers the class.
 */
import type { AudioOutput } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    audio: AudioApi
  }
}

/** Volume, tones, vibration and headphones. Volumes are in percent, or in the phone's own levels where asked. */
export class AudioApi extends clientApi('audio', {
  emitters: [
    'playToneEarpiece',
    'vibrateDevice',
    'playToneLoudspeaker',
    'listenToHeadphonesStateChanges',
    'playToneToHDMIDevice',
  ],
}) {
  getDeviceVolume(source: AudioOutput, byLevel = false): Promise<number> {
    return byLevel ? this.getDeviceVolumeByLevel(source) : this.getDeviceVolumeByPercent(source)
  }

  /**
   * The volume goes first in both client calls, the reverse of the order here.
   */
  setDeviceVolume(source: AudioOutput, volume: number, byLevel = false): Promise<void> {
    return byLevel ? this.setDeviceVolumeByLevel(volume, source) : this.setDeviceVolumeByPercent(volume, source)
  }
}
registerApi(AudioApi)
