export type * from './lookup-device.ts'
