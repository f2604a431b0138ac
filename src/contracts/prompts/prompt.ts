import type { IconDescriptor } from '../common/icon.ts'

/** A dialog in which the customer chooses one of several options. */
export interface PromptView {
  input: PromptInput & {
    /** Shows a button that closes the dialog with no option chosen. */
    showCloseButton?: boolean
    /** The dialog's widest, by the kit's name for it. */
    maxWidth?: 'xs' | 'sm' | 'md' | 'lg' | 'xl' | false
    transitionDurationMs?: { enter?: number; exit?: number }
    // What other flavours draw besides: boxes to tick before the option "accept" opens, and a link to an explanation.
    checkboxes?: string[] | undefined
    explanationButton?: string | undefined
    explanationPrompt?: PromptInput | undefined
  }
  result: PromptResult
  events: PromptEvents & { explanation: string }
}

/** The question laid over the whole view area. It can stay open while the flow updates it. */
export interface PromptFullScreenView {
  input: Partial<PromptInput>
  result: PromptResult
  events: PromptEvents
}

/** The question that several prompt views can ask. Texts may hold markup. */
export interface PromptInput {
  title?: string
  description?: string
  icon?: IconDescriptor | undefined
  options: PromptOption[]
  timeout?: PromptTimeout | undefined
  /** Reports a chosen option as an event and leaves the view open. */
  keepOnOptionSelected?: boolean
}

export interface PromptOption {
  /** What the view answers with when the option is chosen. */
  id: string
  caption: string
  /** "primary" and "secondary" fill the button with their colour, "alternative" leaves it a text. */
  level?: string | undefined
  /** Fills the button or leaves it a text, whatever its level. */
  variant?: unknown
  /** The button can be used only after so many milliseconds. */
  enabledDelay?: number
}

/** Chooses an option by itself when the time is up, while a bar runs in that option's button. */
export interface PromptTimeout {
  /** In milliseconds. */
  duration: number
  optionId: string
  hideAnimation?: boolean
}

export interface PromptResult {
  /** The chosen option's id; empty when the prompt was closed. */
  optionSelected: string
}

interface PromptEvents {
  optionSelected: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Prompt: PromptView
    PromptFullScreen: PromptFullScreenView
  }
}
