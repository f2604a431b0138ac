import type { JourneyFamily } from '../flow-registry.ts'

const eligibility = async () => (await import('./eligibility/eligibility-flow.ts')).eligibilityFlow
const storeValidation = async () => (await import('./store-validation/store-validation-flow.ts')).storeValidationFlow

export const journeys: JourneyFamily = { home: { eligibility }, hooks: { eligibility, storeValidation } }
