import { type FlowRegistry, findFlow } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

/** The flows that hooks, cards and suggestions start by name. */
export const hookFlowRegistry: FlowRegistry = {
  deviceCare: async () => (await import('../device-care/device-care-flow.ts')).deviceCareMainFlow,
  popup: async () => (await import('../popups/popup-flow.ts')).popupFlow,
  termsAndConditions: async () => (await import('../terms/terms-and-conditions-flow.ts')).termsAndConditionsFlow,
}

export function findHookFlow(name: string): Promise<JourneyFlow> {
  return findFlow(name, hookFlowRegistry)
}
