import type { JourneyFamily } from '../flow-registry.ts'

export const journeys: JourneyFamily = {
  hooks: { popup: async () => (await import('./popup-flow.ts')).popupFlow },
}
