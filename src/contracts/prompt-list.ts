import type { IconDescriptor } from './icon.ts'

/** A question with one button per answer. */
export interface PromptListView {
  input: {
    title?: string
    icon?: IconDescriptor | undefined
    options: { id: string; caption: string; level?: string }[]
  }
  result: { optionSelected: string }
  events: object
}
