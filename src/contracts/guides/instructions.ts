import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'

/** Numbered steps that lead the customer through something on the phone or elsewhere. */
export interface InstructionsView {
  input: {
    strings: { title: string }
    instructionsSteps: InstructionStep[]
    /** The way out; without it the flow ends the view. */
    back?: (ViewActionButton & { icon?: IconDescriptor | undefined }) | undefined
  }
  result: undefined
  events: object
}

export interface InstructionStep {
  order?: number | undefined
  title: string
  description: string
  image?: IconDescriptor | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Instructions: InstructionsView
  }
}
