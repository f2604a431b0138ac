import type { ExplanationStatus, QuestionExplanation, QuestionOption } from './cosmetic-questions.ts'

/** Asks several questions on one page. Texts may hold markup. */
export interface CosmeticMultiQuestionsView {
  input: {
    questions: OneOfQuestions[]
    /** Shows a badge beside the title. */
    showRibbon?: boolean | undefined
    strings: {
      title?: string | undefined
      description?: string | undefined
      ribbonTitleCaption?: string | undefined
      continueButtonCaption?: string | undefined
    }
  }
  result: { answers: QuestionAnswer[] } | undefined
  events: {
    optionSelected: { questionId: string; optionId: string }
    explanationSelected: { status: ExplanationStatus }
  }
}

export interface OneOfQuestions {
  id: string
  title: string
  options?: QuestionOption[] | undefined
  explanation?: QuestionExplanation | undefined
}

export interface QuestionAnswer {
  questionId: string
  optionId: string
  result?: string | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    CosmeticMultiQuestions: CosmeticMultiQuestionsView
  }
}
