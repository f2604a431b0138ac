import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { FlowResult } from '../journey.ts'
import type { FlashFlowInput } from './flash/flash-run.ts'

const deviceEvaluation = async () => (await import('./evaluation/device-evaluation-flow.ts')).deviceEvaluationFlow
const extendedDeviceInfo = async () =>
  (await import('./extended-device-info/extended-device-info-flow.ts')).extendedDeviceInfoFlow
const imeiCollection = async () => (await import('./imei-collection/imei-collection-flow.ts')).imeiCollectionFlow
const flash = async () => (await import('./flash/flash-flow.ts')).flashFlow
const historyLookup = async () => (await import('./history-lookup/history-lookup-flow.ts')).historyLookupFlow
const photographicSystem = async () =>
  (await import('./photographic-system/photographic-system-flow.ts')).photographicSystemFlow
const storeLocator = async () => (await import('./store-locator/store-locator-flow.ts')).storeLocatorFlow
const remoteInitiateStoreLocator = async () =>
  (await import('./store-locator/remote-store-locator-flow.ts')).remoteInitiateStoreLocator

export const journeys: JourneyFamily = {
  home: { deviceEvaluation, extendedDeviceInfo, flash, historyLookup, storeLocator },
  hooks: {
    extendedDeviceInfo,
    flash,
    historyLookup,
    imeiCollection,
    photographicSystem,
    storeLocator,
    remoteInitiateStoreLocator,
  },
  firstViews: { deviceEvaluation: 'ManualEntry', historyLookup: 'HistoryLookup', storeLocator: 'StoreLocator' },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    flash: { input: PartInput & FlashFlowInput; result: FlowResult }
  }
}
