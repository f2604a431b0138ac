import type { JourneyFamily } from '../flow-registry.ts'

const diagnostics = async () => (await import('./diagnostics-flow.ts')).diagnosticsFlow

export const journeys: JourneyFamily = { home: { diagnostics }, hooks: { diagnostics } }
