import type { IconDescriptor } from '../common/icon.ts'

/** Says once how a guide will go, until the customer has read it often enough. */
export interface FlowInstructionsView {
  input: {
    /** The title may hold markup. */
    strings: { instructionTitle: string; checkboxCaption: string; continueButtonCaption: string }
    instructionBody?: IconDescriptor | string | undefined
  }
  result: { dontShowAgain: boolean }
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    FlowInstructions: FlowInstructionsView
  }
}
