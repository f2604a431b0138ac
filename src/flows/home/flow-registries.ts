import type { JourneyFlow } from '../journey.ts'

type FlowRegistry = Readonly<Record<string, () => Promise<JourneyFlow>>>

/** The flows that the home screen starts by name. Each is loaded when a journey first asks for it. */
export const dockyraFlowRegistry: FlowRegistry = {
  deviceCare: async () => (await import('../device-care/device-care-flow.ts')).deviceCareMainFlow,
}

/** The flows of the remote connection, looked up after the others. */
export const remoteConnectionFlowRegistry: FlowRegistry = {}

/** The flow of that name; none where no registry holds it. */
export async function findJourneyFlow(name: string): Promise<JourneyFlow | undefined> {
  for (const registry of [dockyraFlowRegistry, remoteConnectionFlowRegistry]) {
    if (Object.hasOwn(registry, name)) return registry[name]?.()
  }
  return undefined
}
