import type { JourneyFamily } from '../flow-registry.ts'
import { deviceCareMainFlow } from './device-care/device-care-flow.ts'

/** Part of every home screen, so that it comes with it. */
const deviceCare = async () => deviceCareMainFlow

export const journeys: JourneyFamily = { home: { deviceCare }, hooks: { deviceCare } }
