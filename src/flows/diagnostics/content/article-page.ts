import { number, object, optional, safeParse, string } from 'valibot'
import { ContentItemType } from '#cloud'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ButtonId, ToggleValue } from '#shared'
import { guidesOf } from '../guidance/suggested-guides.ts'
import { buildSearchInput } from '../screens/search-input.ts'
import type { ArticleContent, ExternalContentProvider, SuggestionWithContent } from './content-provider.ts'

/** The button of an article that plays its video. */
export const videoActionId = '@@videoContent'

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

interface Article {
  suggestion: SuggestionWithContent
  /** What is there to read; nothing while it is on its way. */
  body?: string | undefined
  content?: ArticleContent
  isLoading?: boolean
}

/** What the page of an article draws. */
export function contentViewInput(
  { diagnostics, guides }: ExternalContentProvider,
  { suggestion, body = '', content = [], isLoading = false }: Article,
  tx: Translate,
) {
  const additional = suggestion.additionalExternalContent
  return {
    isLoading,
    strings: {
      title: tx(suggestion.title ?? ''),
      description: tx(suggestion.body ?? ''),
      body,
      hide_image_button: tx('content_view_hide_image_button_caption'),
      show_image_button: tx('content_view_show_image_button_caption'),
    },
    starRating: starRating(diagnostics.contentRating, suggestion.id, tx),
    externalContent: additional && { icon: additional.icon, html: additional.html },
    availableActions: [
      ...guideButton(suggestion, guides, tx),
      ...(content.some(({ contentType }) => contentType === ContentItemType.VideoTag)
        ? [
            {
              id: videoActionId,
              icon: diagnostics.icons.video_suggestion_in_content_action_icon,
              state: ActionState.Enabled,
              strings: { caption: tx('external_content_watch_video_caption') },
              toggleState: ToggleValue.On,
              type: ActionControlKind.Video,
            },
          ]
        : []),
    ],
    icons: diagnostics.icons,
    search: buildSearchInput(diagnostics, tx),
    tutorials: [],
    toggleView: false,
  }
}

/** One button for all guides of the suggestion. */
function guideButton(suggestion: SuggestionWithContent, guides: ExternalContentProvider['guides'], tx: Translate) {
  const [guide] = guidesOf(suggestion)
  if (!guide) return []
  const { id, caption = '', description = '', accessibilityOptions } = guide
  return [
    {
      id,
      icon: guides?.icons.suggestionAction,
      state: ActionState.Enabled,
      strings: { caption: tx(caption), description: tx(description) },
      type: ActionControlKind.Guidance,
      accessibilityOptions,
    },
  ]
}

function starRating(configured: unknown, pageId: string, tx: Translate) {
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
