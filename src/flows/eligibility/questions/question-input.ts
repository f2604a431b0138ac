import type { Sent } from '#contracts'
import type { CosmeticMultiQuestionsView, CosmeticQuestionsView, QuestionExplanation } from '#contracts/trade-in'
import type { Translate } from '#engine'
import { EligibilityStringKey, InputType, PassFailText, ValidationType } from '#shared'
import type { EligibilityDecision } from '../eligibility-decision.ts'
import type { EligibilityDocument } from '../eligibility-document.ts'
import type { EligibilityStepConfig } from '../steps/step-document.ts'

type QuestionConfig = Pick<
  EligibilityStepConfig,
  'title' | 'description' | 'body' | 'checklist' | 'explanation' | 'options' | 'continueButtonCaption'
>

/** What the view draws of a configured question. `derivedAnswer` marks the answer that is known already. */
export function buildQuestionViewInput(
  { icons }: EligibilityDocument,
  tx: Translate,
  step: EligibilityStepConfig,
  derivedAnswer?: PassFailText,
  withOptions = true,
): Sent<CosmeticQuestionsView['input']> {
  const { blockView, inputText, additionalMessage, continueButtonCaptionSeconds } = step
  return {
    id: step.id,
    title: tx(step.title ?? ''),
    subtitle: tx(step.description ?? ''),
    inputTextField: inputText && {
      id: inputText.id ?? 'question_id_text_field',
      icon: inputText.icon,
      strings: { label: tx(inputText.strings?.label ?? ''), placeholder: tx(inputText.strings?.placeholder ?? '') },
      autoFocus: true,
      disabled: false,
      error: false,
      required: true,
      variant: 'outlined',
      validationFunction: ValidationType.Text,
      inputType: InputType.Text,
    },
    body: questionBody(icons, tx, step),
    explanation: questionExplanation(tx, step),
    options: withOptions ? questionOptions(tx, step, derivedAnswer) : [],
    icon: step.icon,
    continueCaption: tx(step.continueButtonCaption ?? EligibilityStringKey.QuestionContinueButton),
    continueWhenOptionSelected: step.continueWhenOptionSelected,
    useIndexedColor: step.useIndexedColor,
    showMultiOptionSelectedChecklist: step.showMultiOptionSelectedChecklist,
    showIntervalTimerOnButton: step.showIntervalTimerOnButton,
    additionalMessage: additionalMessage && tx(additionalMessage),
    checkForError: blockView?.checkForError,
    checkInterval: blockView?.checkInterval,
    continueButtonCaptionSeconds: tx(continueButtonCaptionSeconds ?? EligibilityStringKey.ContinueButtonSecondsCaption),
  }
}

/** What the view draws of several questions on one page. */
export function buildMultiQuestionViewInput(
  tx: Translate,
  step: EligibilityStepConfig,
  { diagnosticsResults }: EligibilityDecision,
): Sent<CosmeticMultiQuestionsView['input']> {
  const { questions = [], title, description, continueButtonCaption = '', ribbonTitleCaption = '' } = step
  const allPassed = diagnosticsResults.every(({ result }) => result === PassFailText.Pass)
  return {
    questions: questions.map(question => ({
      id: question.questionId ?? '',
      title: tx(question.title ?? ''),
      explanation: questionExplanation(tx, question),
      options: question.options && questionOptions(tx, question),
    })),
    showRibbon: ribbonTitleCaption !== '' && diagnosticsResults.length > 0 && allPassed,
    strings: {
      title: title && tx(title),
      description: description && tx(description),
      continueButtonCaption: tx(continueButtonCaption),
      ribbonTitleCaption: tx(ribbonTitleCaption),
    },
  }
}

function questionBody(icons: EligibilityDocument['icons'], tx: Translate, { body = '', checklist }: QuestionConfig) {
  if (typeof body === 'object') {
    const radioOptions = body.radioOptions.map(({ id, description = '', checked }) => ({
      id,
      description: tx(description),
      checked,
    }))
    return { radioOptions, description: '' }
  }
  if (!checklist) return tx(body)
  return {
    title: tx(checklist.title ?? ''),
    description: tx(checklist.description ?? ''),
    checklist: checklist.items.map(item =>
      typeof item === 'string' ? { caption: tx(item) } : { caption: tx(item.caption), icon: item.icon },
    ),
    icon: checklist.showIcon ? icons.checkListIcon : undefined,
  }
}

function questionExplanation(tx: Translate, { explanation }: QuestionConfig): Sent<QuestionExplanation> | undefined {
  if (!explanation) return undefined
  const { caption = '', title = '', body = '', okButtonCaption, backArrow, icon, fullScreenExplanation } = explanation
  return {
    initialCaption: tx(caption),
    explanatoryContent: {
      title: tx(title),
      body: tx(body),
      buttonCaption: tx(okButtonCaption ?? EligibilityStringKey.QuestionExplanationDoneButton),
      backArrow,
    },
    icon,
    fullScreenExplanation,
  }
}

function questionOptions(tx: Translate, { options = [] }: QuestionConfig, derivedAnswer?: PassFailText) {
  return options.map(({ id, caption = '', result }, index) => ({
    id: id ?? `question_option_${index}`,
    caption: tx(caption),
    result,
    defaultSelected: result === derivedAnswer,
  }))
}
