import type { JourneyFamily } from '../flow-registry.ts'
import { deviceCareMainFlow } from '../self-help/device-care/device-care-flow.ts'

const deviceCare = async () => deviceCareMainFlow

/** The landing page: the only journey that every start needs. */
export const journeys: JourneyFamily = { home: { deviceCare }, hooks: { deviceCare } }
