import { deviceKitRegistry, rareKits } from '../kit-registry.ts'
import { AcmKit } from './acm-kit.ts'
import { AndroidKit } from './android-kit.ts'
import { AppleKit } from './apple-kit.ts'
import { CatKit } from './cat-kit.ts'
import { AudioKit, DisplayKit } from './hdmi-kits.ts'
import { KyoceraKit } from './kyocera-kit.ts'
import { LgKit } from './lg-kit.ts'
import { QualcommKit } from './qualcomm-kit.ts'
import { SamsungKit } from './samsung-kit.ts'
import { SonimKit } from './sonim-kit.ts'

const kits = {
  acm: AcmKit,
  android: AndroidKit,
  audio: AudioKit,
  cat: CatKit,
  display: DisplayKit,
  kyocera: KyoceraKit,
  lg: LgKit,
  qualcomm: QualcommKit,
  samsung: SamsungKit,
  sonim: SonimKit,
}

type CableKits = { [Name in keyof typeof kits]: InstanceType<(typeof kits)[Name]> }

declare module '../kit-registry.ts' {
  interface RegisteredKits extends CableKits {}
}

/** Lets devices be worked with that are on a port of this machine. Until there is one, nothing else needs these kits. */
export function registerCableKits(): void {
  Object.assign(deviceKitRegistry, kits)
  rareKits.add(AppleKit)
}
