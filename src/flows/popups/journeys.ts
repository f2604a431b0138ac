import type { JourneyFamily } from '../flow-registry.ts'

export const journeys: JourneyFamily = {
  hooks: {
    about: async () => (await import('./prompt-flow.ts')).aboutFlow,
    popup: async () => (await import('./popup-flow.ts')).popupFlow,
    prompt: async () => (await import('./prompt-flow.ts')).promptFlow,
  },
}
