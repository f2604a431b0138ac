import { ContentItemType } from '#cloud'
import type { IconDescriptor } from '#contracts'
import { Severity } from '#shared'
import type {
  ConfiguredSuggestion,
  DiagnosticsConfiguration,
  SuggestionActionDefinition,
} from '../diagnostics-document.ts'
import type { ArticleItem } from './content-client.ts'

/** What the actions begin with that open an article. */
export const contentActionPrefix = '@@externalContent'

export type ExternalContentItem = ArticleItem

type Icons = DiagnosticsConfiguration['icons']

/** An article in the form of a suggestion that opens it. It is there whatever the tests have found. */
export function articleSuggestion(
  item: ExternalContentItem,
  category: string,
  icons: Icons = {},
  text = (key?: string | null) => key ?? '',
): ConfiguredSuggestion {
  const id = item.itemId ?? ''
  const action = buildContentViewAction(id)
  return {
    id,
    title: text(item.title),
    body: text(item.shortDescription),
    reportingName: item.title || id,
    categories: [category],
    actions: [action],
    icon: videoIcon(item, icons),
    severity: Severity.Blocker,
    sortOrder: 1,
    conditions: ['true'],
    autoPerformActionOnSelection: action.id,
    externalContent: true,
  } as ConfiguredSuggestion
}

/** The action that opens an article. */
export function buildContentViewAction(itemId: string): SuggestionActionDefinition {
  return {
    id: buildContentViewActionId(itemId),
    type: 'flow',
    caption: 'suggestion_action_show_more',
    data: { flowId: 'externalContentView', input: { suggestionId: itemId } },
  } as SuggestionActionDefinition
}

export function buildContentViewActionId(itemId: string): string {
  return `${contentActionPrefix}_${itemId}`
}

export function videoIcon({ contentType }: ExternalContentItem, icons: Icons): IconDescriptor | undefined {
  if (!contentType?.includes(ContentItemType.VideoTag)) return undefined
  return icons.video_suggestion_action_icon ?? { icon: 'videocam', iconType: 'material' }
}
