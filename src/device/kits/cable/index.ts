import { registerKit } from '../kit-registry.ts'
import { CatKit } from './cat-kit.ts'
import { AudioKit, DisplayKit } from './hdmi-kits.ts'
import { QualcommKit } from './qualcomm-kit.ts'

declare module '../kit-registry.ts' {
  interface RegisteredKits {
    cat: CatKit
    display: DisplayKit
    audio: AudioKit
    qualcomm: QualcommKit
  }
}

/** Lets devices be worked with that are on a port of this machine. Until there is one, nothing else needs these kits. */
export function registerCableKits(): void {
  for (const Kit of [CatKit, DisplayKit, AudioKit, QualcommKit]) registerKit(Kit as Parameters<typeof registerKit>[0])
}
