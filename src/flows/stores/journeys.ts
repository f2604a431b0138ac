import type { JourneyFamily } from '../flow-registry.ts'

const deviceEvaluation = async () => (await import('./evaluation/device-evaluation-flow.ts')).deviceEvaluationFlow
const storeLocator = async () => (await import('./store-locator/store-locator-flow.ts')).storeLocatorFlow
const remoteInitiateStoreLocator = async () =>
  (await import('./store-locator/remote-store-locator-flow.ts')).remoteInitiateStoreLocator

export const journeys: JourneyFamily = {
  home: { deviceEvaluation, storeLocator },
  hooks: { storeLocator, remoteInitiateStoreLocator },
}
