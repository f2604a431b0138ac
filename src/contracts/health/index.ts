export type * from './healthcheck.ts'
