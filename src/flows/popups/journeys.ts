import type { JourneyFamily } from '../flow-registry.ts'
import type { PopupFlowInput } from './popup-flow.ts'

export const journeys: JourneyFamily = {
  hooks: {
    about: async () => (await import('./prompt-flow.ts')).aboutFlow,
    popup: async () => (await import('./popup-flow.ts')).popupFlow,
    prompt: async () => (await import('./prompt-flow.ts')).promptFlow,
  },
}

declare module '../flow-registry.ts' {
  interface NamedFlows {
    popup: { input: PopupFlowInput; result: object }
  }
}
