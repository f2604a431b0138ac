/** What can be wrong with a spot of a phone's screen. Configuration names these, and the service answers their numbers. */
export enum DamageClass {
  Background,
  BrokenLCD,
  BrokenScreen,
  PixelFailure,
  LiquidDamage,
  BurnIn,
  GhostScreen,
}

/** A `DamageClass` for every pixel of a picture, row by row from the top. */
export interface ClassMask {
  mask: Uint8Array
  width: number
  height: number
}

/** What the maker's service says of a photographed phone. */
export interface ScreenDamageAnalysisResult {
  status: string
  errorMessage?: string | undefined
  classificationMetadata?: unknown
  /** Where the service keeps the picture, and the same with its judgement. */
  storedFileId?: string | undefined
  storedOutputFileId?: string | undefined
  classifiedImagePngBuffer?: Uint8Array
  classMask?: ClassMask
}
