import { EligibilityStringKey as Key } from '#shared'
import { wayOnWords } from '../trade-in/way-on.ts'

/** What the buttons of a check say where its document has no words for them. */
export const plainWords = {
  ...wayOnWords,
  [Key.QuestionContinueButton]: 'Continue',
  [Key.QuestionExplanationDoneButton]: 'Got it',
  [Key.TestPromptContinueButton]: 'Continue',
  [Key.ValidationContinueButton]: 'Continue',
  [Key.ValidationSkipButton]: 'Skip',
  [Key.SummaryFailRetryButtonCaption]: 'Check again',
}
