import { number, object, optional, safeParse, string } from 'valibot'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ButtonId } from '#shared'

const text = optional(string(), '')
const texts = optional(object({ label: text, placeholder: text, defaultValue: text, helperText: text }), {})

/** How customers rate articles: captions, and how much they may write. */
const contentRating = object({
  rating: optional(
    object({ description: text, numberOfStars: optional(number()), waitDurationMilliseconds: optional(number()) }),
    {},
  ),
  feedbackRequest: optional(object({ preButtonQuestion: text, actionCaption: text, postButtonQuestion: text }), {}),
  feedback: optional(
    object({
      title: text,
      description: text,
      cancelButtonCaption: text,
      submitButtonCaption: text,
      inputText: optional(object({ variant: optional(string(), 'outlined'), strings: texts }), {}),
      inputTextNoteChars: text,
      inputTextNoteOf: text,
      maxInputLength: optional(number()),
    }),
    {},
  ),
  toast: optional(object({ durationInMilliseconds: optional(number()), toastMessage: text }), {}),
})

/** What asks customers how they like a page. */
export function starRating(configured: unknown, pageId: string, tx: Translate) {
  const read = safeParse(contentRating, configured ?? {})
  if (!read.success) return undefined
  const { rating, feedbackRequest, feedback, toast } = read.output
  const button = (id: string, type: ActionControlKind, caption: string) => ({
    id,
    type,
    state: ActionState.Enabled,
    strings: { caption: tx(caption) },
  })
  const { label, placeholder, defaultValue, helperText } = feedback.inputText.strings
  return {
    pageId,
    rating: {
      description: tx(rating.description),
      numberOfStars: rating.numberOfStars || 5,
      waitDurationMilliseconds: rating.waitDurationMilliseconds || 500,
    },
    tellUsMore: {
      preButtonQuestion: tx(feedbackRequest.preButtonQuestion),
      action: button('tellUsMore', ActionControlKind.Primary, feedbackRequest.actionCaption),
      postButtonQuestion: tx(feedbackRequest.postButtonQuestion),
    },
    feedback: {
      title: tx(feedback.title),
      description: tx(feedback.description),
      cancelButton: button(ButtonId.Cancel, ActionControlKind.Secondary, feedback.cancelButtonCaption),
      submitButton: button('submit', ActionControlKind.Primary, feedback.submitButtonCaption),
      inputText: {
        id: 'feedbackTextBox',
        autoFocus: true,
        disabled: false,
        error: false,
        required: true,
        variant: feedback.inputText.variant,
        strings: {
          label: tx(label),
          placeholder: tx(placeholder),
          defaultValue: tx(defaultValue),
          helperText: tx(helperText),
        },
      },
      inputTextNoteChars: tx(feedback.inputTextNoteChars),
      inputTextNoteOf: tx(feedback.inputTextNoteOf),
      maxInputLength: feedback.maxInputLength || 200,
    },
    toast: {
      durationInMilliseconds: toast.durationInMilliseconds || 500,
      toastMessage: tx(toast.toastMessage),
    },
  }
}
