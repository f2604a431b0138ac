import { ContentItemType } from '#cloud'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ToggleValue } from '#shared'
import { guidesOf } from '../guidance/suggested-guides.ts'
import { buildSearchInput } from '../screens/search-input.ts'
import type { ArticleContent } from './content-client.ts'
import type { ExternalContentProvider, SuggestionWithContent } from './content-provider.ts'
import { starRating } from './star-rating.ts'

/** The button of an article that plays its video. */
export const videoActionId = '@@videoContent'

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
