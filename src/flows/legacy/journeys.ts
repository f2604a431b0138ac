import type { JourneyFamily } from '../flow-registry.ts'
import type { LegacyProcessInput, LegacyProcessResult } from './legacy-process-input.ts'

const legacyProcess = async () => (await import('./legacy-process-flow.ts')).legacyProcess

const otgTransfer = async () => (await import('./otg-transfer/otg-transfer-flow.ts')).otgTransfer

export const journeys: JourneyFamily = {
  home: { otgTransfer },
  hooks: { legacyProcess, otgTransfer },
  firstViews: { legacyProcess: 'LegacyProcessHost' },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    legacyProcess: { input: LegacyProcessInput; result: LegacyProcessResult }
  }
}
