import type { IconDescriptor } from '../common/icon.ts'

/** A question with one button per answer. */
export interface PromptListView {
  input: {
    title?: string
    icon?: IconDescriptor | undefined
    options: { id: string; caption: string; level?: string }[]
  }
  /** Nothing when the customer leaves the question open. */
  result: { optionSelected: string } | undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PromptList: PromptListView
  }
}
