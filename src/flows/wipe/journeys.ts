import type { JourneyFamily } from '../flow-registry.ts'

const wipe = async () => (await import('./erase/wipe-flow.ts')).wipeFlow

export const journeys: JourneyFamily = { home: { wipe }, hooks: { wipe } }
