export type * from './store-locator.ts'
