import type { JourneyFamily } from '../flow-registry.ts'

const onBoarding = async () => (await import('./on-boarding/on-boarding-flow.ts')).onBoardingFlow
const storeValidation = async () => (await import('./store-validation/store-validation-flow.ts')).storeValidationFlow
const tradein = async () => (await import('./tradein/tradein-flow.ts')).tradeinFlow

export const journeys: JourneyFamily = {
  home: { onBoarding, tradein },
  hooks: { onBoarding, storeValidation, tradein },
  firstViews: { onBoarding: 'OnBoarding' },
}
