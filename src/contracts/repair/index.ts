export type * from './history-lookup.ts'
export type * from './lookup-device.ts'
export type * from './repair-parts.ts'
