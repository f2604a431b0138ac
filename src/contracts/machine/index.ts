export type * from './device-dashboard.ts'
export type * from './machine-layout.ts'
export type * from './progress-tile.ts'
export type * from './selections.ts'
