export type * from './legacy-process-host.ts'
