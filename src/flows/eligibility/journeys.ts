import type { JourneyFamily } from '../flow-registry.ts'

const eligibility = async () => (await import('./eligibility-flow.ts')).eligibilityFlow

export const journeys: JourneyFamily = { home: { eligibility }, hooks: { eligibility } }
