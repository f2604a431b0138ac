export type * from './application-management.ts'
export type * from './battery-optimization.ts'
export type * from './healthcheck.ts'
export type * from './storage-optimization.ts'
