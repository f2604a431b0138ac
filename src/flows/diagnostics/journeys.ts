import type { JourneyFamily } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'

const diagnostics = async () => (await import('./diagnostics-flow.ts')).diagnosticsFlow
const guidance = async () => (await import('./guidance/guidance-flow.ts')).guidanceFlow as JourneyFlow

export const journeys: JourneyFamily = {
  home: { diagnostics },
  hooks: { diagnostics, guidance },
  firstViews: { diagnostics: 'DiagnosticsCategorySelection', guidance: 'FlowInstructions' },
}
