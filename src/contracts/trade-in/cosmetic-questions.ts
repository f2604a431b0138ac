import type { IconDescriptor } from '../common/icon.ts'
import type { TextInput } from '../prompts/text-input-prompt.ts'

/** Asks the customer one question about the phone. Texts may hold markup. */
export interface CosmeticQuestionsView {
  input: {
    /** Completes a class name, so that a theme can style one question apart. */
    id: string
    title: string
    subtitle?: string | undefined
    icon?: IconDescriptor | undefined
    body?: string | QuestionRadioOptions | QuestionChecklist | undefined
    options: QuestionOption[]
    /** A pick is the answer; there is no other button. */
    continueWhenOptionSelected?: boolean | undefined
    /** Fills the first option alone, whichever is picked. */
    useIndexedColor?: boolean | undefined
    continueCaption?: string | undefined
    /** Something still stands in the way: the customer can go on only after a while. */
    errorMessage?: string | undefined
    /** How long that while is, in milliseconds. */
    checkInterval?: number | undefined
    showIntervalTimerOnButton?: boolean | undefined
    /** Stands right behind the number of seconds that are left. */
    continueButtonCaptionSeconds?: string | undefined
    explanation?: QuestionExplanation | undefined
    // What other flavours draw besides.
    inputTextField?: TextInput | undefined
    /** A picture's address. */
    illustration?: string | undefined
    showMultiOptionSelectedChecklist?: boolean | undefined
    additionalMessage?: string | undefined
    checkForError?: boolean | undefined
  }
  result: { optionSelected: ChosenAnswer } | undefined
  events: {
    optionSelected: { optionId: string; questionId?: string }
    explanationSelected: { status: ExplanationStatus }
  }
}

export type ExplanationStatus = 'start' | 'end'

export interface QuestionOption {
  id: string
  caption: string
  /** "pass" or "fail". */
  result?: string | undefined
  defaultSelected?: boolean | undefined
}

export interface ChosenAnswer {
  optionId: string
  result?: string | undefined
  // Some flavours tell these besides.
  questionId?: string | undefined
  dataInput?: unknown
}

export interface QuestionRadioOptions {
  radioOptions: { id: string; description: string; checked?: boolean | undefined }[]
  description?: string | undefined
}

export interface QuestionChecklist {
  title?: string | undefined
  description?: string | undefined
  checklist?: { caption: string; icon?: IconDescriptor | undefined }[] | undefined
  /** Stands before each item. */
  icon?: IconDescriptor | undefined
}

/** A link under the question, and the page that it opens. */
export interface QuestionExplanation {
  initialCaption: string
  explanatoryContent: {
    title?: string | undefined
    body?: string | undefined
    buttonCaption?: string | undefined
    backArrow?: boolean | undefined
  }
  icon?: IconDescriptor | undefined
  fullScreenExplanation?: boolean | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    CosmeticQuestions: CosmeticQuestionsView
  }
}
