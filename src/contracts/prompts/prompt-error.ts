import type { IconDescriptor } from '../common/icon.ts'
import type { PromptOption, PromptResult } from './prompt.ts'

/** A sheet at the bottom of the screen that tells of an error and asks how to go on. */
export interface PromptErrorView {
  input: {
    title: string
    description?: string
    icon?: IconDescriptor | undefined
    options?: Pick<PromptOption, 'id' | 'caption' | 'level'>[]
    /** What stands before the error code, in the last line. */
    errorCaption?: string
    errorCode?: string | number | undefined
    /** Draws the sheet inside the view instead of over the whole page. */
    disablePortal?: boolean | undefined
  }
  result: PromptResult
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PromptError: PromptErrorView
  }
}
