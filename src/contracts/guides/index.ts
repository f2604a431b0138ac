export type * from './instructions.ts'
export type * from './show-qr.ts'
export type * from './video-player.ts'
