import type { FlowProcedure } from '#engine'
import type { HomeFlowInput, HomeFlowResult } from './home/shell/home.ts'

export { findHookFlow, testPage, viewCode } from './flow-registry.ts'
export { mobileDockyraFlow } from './home/shell/mobile-dockyra-flow.ts'
export type { AutoLaunchFlow } from './journey.ts'

/** The app on a store's computer. Phones leave its code where it is. */
export const storeHomeFlow: FlowProcedure<HomeFlowInput | undefined, HomeFlowResult> = async toolkit =>
  (await import('./stores/home/retail-dockyra-flow.ts')).retailDockyraFlow(toolkit)

/** The first page doesn't wait for it. */
export const returnBorrowed = async () => (await import('./home/start/return-borrowed.ts')).returnBorrowed()
