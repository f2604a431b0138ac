import { type FlowRegistry, findFlow } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

/** The flows that the home screen starts by name. */
export const dockyraFlowRegistry: FlowRegistry = {
  deviceCare: async () => (await import('../device-care/device-care-flow.ts')).deviceCareMainFlow,
  termsAndConditions: async () => (await import('../terms/terms-and-conditions-flow.ts')).termsAndConditionsFlow,
}

/** The flows of the remote connection, looked up after the others. */
export const remoteConnectionFlowRegistry: FlowRegistry = {}

const registries = [dockyraFlowRegistry, remoteConnectionFlowRegistry]

export function findJourneyFlow(name: string): Promise<JourneyFlow> {
  return findFlow(name, ...registries)
}

export function hasJourneyFlow(name: string): boolean {
  return registries.some(registry => Object.hasOwn(registry, name))
}
