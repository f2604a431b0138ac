import type { JourneyFamily } from '../flow-registry.ts'

const deviceCare = async () => (await import('./device-care/device-care-flow.ts')).deviceCareMainFlow

export const journeys: JourneyFamily = { home: { deviceCare }, hooks: { deviceCare } }
