import type { Surroundings } from '../phone/phone.ts'

/**
 * Gives the app's page something that the browser would take from this computer and not from the phone. A file in
 * `web-features/` exports it as `install`.
 */
export type WebFeature = (page: Window & typeof globalThis, surroundings: Surroundings) => void
