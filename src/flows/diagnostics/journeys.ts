/*
 * Registers the diagnostics and guidance flows with their first views, and adds the types of
 * diagnostics to the shared registry.
 */
import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { JourneyFlow } from '../journey.ts'
import type { DiagnosticsFlowInput, DiagnosticsFlowResult } from './diagnostics-input.ts'

/**
 * The import runs inside the function, so the flow's module is loaded only when asked for.
 */
const diagnostics = async () => (await import('./diagnostics-flow.ts')).diagnosticsFlow
const guidance = async () => (await import('./guidance/guidance-flow.ts')).guidanceFlow as JourneyFlow

export const journeys: JourneyFamily = {
  home: { diagnostics },
  hooks: { diagnostics, guidance },
  firstViews: { diagnostics: 'DiagnosticsCategorySelection', guidance: 'FlowInstructions' },
}

declare module '../flow-registry.ts' {
  // Merges with the registry's interface of the same name.
  interface NamedFlows {
    diagnostics: { input: PartInput<'decision'> & DiagnosticsFlowInput; result: DiagnosticsFlowResult }
  }
}
