import type { ClientSet } from '#native'
import { serviceKit } from '../service-kit.ts'

type DisplayParameters = Parameters<ClientSet['display']['playVideoToHDMIDevice']>[1]
type ToneParameters = Parameters<ClientSet['audio']['playToneToHDMIDevice']>[1]

export enum DisplayKitFeature {
  Display,
}

/** Shows pictures on a television, each until it is stopped. */
export class DisplayKit extends serviceKit('display', DisplayKitFeature) {
  displayImageToHDMIDevice(parameters: DisplayParameters) {
    return this._clients.display.displayImageToHDMIDevice(this.getHandle(), parameters)
  }

  playVideoToHDMIDevice(parameters: DisplayParameters) {
    return this._clients.display.playVideoToHDMIDevice(this.getHandle(), parameters)
  }
}

export enum AudioKitFeature {
  Audio,
}

/** Plays tones on a television, each until it is stopped. */
export class AudioKit extends serviceKit('audio', AudioKitFeature) {
  playToneToHDMIDevice(parameters: ToneParameters) {
    return this._clients.audio.playToneToHDMIDevice(this.getHandle(), parameters)
  }
}
