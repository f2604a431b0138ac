import { ContentItemType } from '#cloud'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, ToggleValue } from '#shared'
import type { ArticleContent } from '../../diagnostics/content/content-client.ts'
import { starRating } from '../../diagnostics/content/star-rating.ts'
import type { ArticleGuidesDocument, ExploreDocument } from './explore-document.ts'

interface Article {
  id: string
  title: string
  content: ArticleContent
  store: ExploreDocument
  /** Given where a guide leads through what the article is about. */
  guides: ArticleGuidesDocument | undefined
}

/** What the page of an article draws. */
export function buildSwipeContentInput({ id, title, content, store, guides }: Article, tx: Translate) {
  const { icons, contentRating } = store
  const body = content.find(({ contentType }) => contentType === ContentItemType.Html)?.body ?? ''
  const hasVideo = content.some(({ contentType }) => contentType === ContentItemType.VideoTag)
  const state = ActionState.Enabled
  return {
    isLoading: false,
    strings: {
      title,
      body,
      hide_image_button: tx('content_view_hide_image_button_caption'),
      show_image_button: tx('content_view_show_image_button_caption'),
    },
    availableActions: [
      ...(hasVideo
        ? [
            {
              id: '@@videoContent',
              icon: icons.video_action_icon ?? { icon: 'play_circle' },
              state,
              strings: { caption: tx('watch_video_caption') },
              toggleState: ToggleValue.On,
              type: ActionControlKind.Video,
            },
          ]
        : []),
      ...(guides
        ? [
            {
              id: '@@guideContent',
              icon: guides.icons.suggestionAction,
              state,
              strings: { caption: tx('guide_caption') },
              type: ActionControlKind.Guidance,
            },
          ]
        : []),
    ],
    icons: { back_icon_slider: icons.back_icon_slider, next_icon_slider: icons.next_icon_slider },
    toggleView: false,
    starRating: contentRating ? starRating(contentRating, id, tx) : undefined,
  }
}

/** The question which of several guides to start: "TurnOnWifi" is told as "Turn On Wifi". */
export function getGuidancePromptInput(guideIds: readonly string[], { prompts }: ArticleGuidesDocument, tx: Translate) {
  const caption = (id: string) => tx(id.replace(/[A-Z]/g, ' $&').trim())
  return {
    title: tx(prompts.guidanceMultiSelectPrompt?.title ?? ''),
    options: guideIds.map(id => ({ id, caption: caption(id), level: 'primary' })),
  }
}
