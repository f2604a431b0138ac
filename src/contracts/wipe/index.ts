export type * from './wipe-certificate.ts'
