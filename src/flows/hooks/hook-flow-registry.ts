import { type FlowRegistry, findFlow, type NamedFlow } from '../flow-registry.ts'

/** The flows that hooks, cards and suggestions start by name. */
export const hookFlowRegistry: FlowRegistry = {
  deviceCare: async () => (await import('../device-care/device-care-flow.ts')).deviceCareMainFlow,
  popup: async () => (await import('../popups/popup-flow.ts')).popupFlow,
  termsAndConditions: async () => (await import('../terms/terms-and-conditions-flow.ts')).termsAndConditionsFlow,
}

export function findHookFlow(name: string): Promise<NamedFlow> {
  return findFlow(name, hookFlowRegistry)
}
