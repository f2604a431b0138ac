import type { JourneyFamily } from '../flow-registry.ts'

const repairReturn = async () => (await import('./repair-return/repair-return-flow.ts')).repairReturnFlow

export const journeys: JourneyFamily = { home: { repairReturn }, hooks: { repairReturn } }
