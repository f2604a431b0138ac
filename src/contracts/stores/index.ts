export type * from './flashing.ts'
export type * from './qr-delivery-and-connect.ts'
export type * from './retail-dockyra.ts'
export type * from './store-locator.ts'
