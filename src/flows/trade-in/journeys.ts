/*
 * Maps the names of the trade-in flows to loaders that import a flow's module when called, so
 * listing a flow here doesn't load its code.
 */
import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { StoreValidationInput } from './store-validation/store-validation-flow.ts'
import type { TradeinFlowInput, TradeinResult } from './tradein/sale.ts'

const onBoarding = async () => (await import('./on-boarding/on-boarding-flow.ts')).onBoardingFlow
const storeValidation = async () => (await import('./store-validation/store-validation-flow.ts')).storeValidationFlow
const tradein = async () => (await import('./tradein/tradein-flow.ts')).tradeinFlow

export const journeys: JourneyFamily = {
  home: { onBoarding, tradein },
  hooks: { onBoarding, storeValidation, tradein },
  firstViews: { onBoarding: 'OnBoarding' },
}

/**
 * Declaration merging: this adds the input and result types of two flow names to the registry's
 * interface and has no effect at run time.
 */
declare module '../flow-registry.ts' {
  interface NamedFlows {
    storeValidation: { input: PartInput & StoreValidationInput; result: { storeId: string } }
    tradein: { input: PartInput<'provider'> & TradeinFlowInput; result: TradeinResult }
  }
}
