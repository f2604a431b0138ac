import { serviceKit } from '../service-kit.ts'

export enum QualcommKitFeature {
  Write,
}

/** The diagnostic port of phones with such a chipset. */
export class QualcommKit extends serviceKit('qualcomm', QualcommKitFeature) {
  /** Sends byte values and answers byte values. */
  write(bytes: number[]) {
    return this._clients.qualcomm.write(this.getHandle(), bytes)
  }
}
