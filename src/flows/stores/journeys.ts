import type { JourneyFamily } from '../flow-registry.ts'

const deviceEvaluation = async () => (await import('./evaluation/device-evaluation-flow.ts')).deviceEvaluationFlow
const flash = async () => (await import('./flash/flash-flow.ts')).flashFlow
const historyLookup = async () => (await import('./history-lookup/history-lookup-flow.ts')).historyLookupFlow
const storeLocator = async () => (await import('./store-locator/store-locator-flow.ts')).storeLocatorFlow
const remoteInitiateStoreLocator = async () =>
  (await import('./store-locator/remote-store-locator-flow.ts')).remoteInitiateStoreLocator

export const journeys: JourneyFamily = {
  home: { deviceEvaluation, flash, historyLookup, storeLocator },
  hooks: { flash, historyLookup, storeLocator, remoteInitiateStoreLocator },
}
