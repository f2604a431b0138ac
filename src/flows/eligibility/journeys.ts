import type { JourneyFamily, PartInput } from '../flow-registry.ts'
import type { EligibilityFlowInput, EligibilityFlowResult } from './eligibility-flow.ts'

const eligibility = async () => (await import('./eligibility-flow.ts')).eligibilityFlow

export const journeys: JourneyFamily = { home: { eligibility }, hooks: { eligibility } }

declare module '../flow-registry.ts' {
  interface NamedFlows {
    eligibility: { input: PartInput & EligibilityFlowInput; result: EligibilityFlowResult }
  }
}
