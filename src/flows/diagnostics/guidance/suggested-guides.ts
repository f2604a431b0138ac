/*
 * Links suggestions to guides by adding flow actions to them. A mapping in the store is found by
 * name or id, its guides are filtered by OS version, and those left are appended as actions whose
 * id prefix lets them be found again later.
 */
import type { Translate } from '#engine'
import { versionCompare } from '#shared'
import type { ConfiguredSuggestion, SuggestionActionDefinition } from '../diagnostics-document.ts'
import type { GuidesStore } from './guidance-document.ts'

/** What the actions begin with that start a guide. */
export const guideActionPrefix = '@@guidance'

/** Adds to each suggestion the guides that help with it, as far as the phone's version has their screens. */
export function mapSuggestionsToGuides<Suggestion extends ConfiguredSuggestion>(
  osVersion: string,
  store: GuidesStore,
  suggestions: readonly Suggestion[],
  tx: Translate,
): Suggestion[] {
  // Only what precedes the first slash is compared, so "14/abc" counts as "14".
  const version = osVersion.split('/')[0] ?? ''
  const isShown = (guideId: string) => {
    const lowest = store.guides.find(({ id }) => id === guideId)?.restrictedOsVersion
    // A guide without a lower limit passes. With a limit of "12", version "12" passes and "11"
    // does not.
    return !lowest || versionCompare(lowest, version) <= 0
  }
  return suggestions.map(suggestion => {
    const title = String(tx(suggestion.title ?? '')).toLowerCase()
    // The first matching mapping wins. Names are compared without regard to case, with both the
    // translated and the untranslated title; a match by id alone doesn't count for external
    // content.
    const mapping = store.suggestionsGuideMapping.find(
      ({ suggestion: name, suggestionId }) =>
        (name && [title, suggestion.title?.toLowerCase()].includes(name.toLowerCase())) ||
        (suggestionId === suggestion.id && !suggestion.externalContent),
    )
    const guideIds = mapping?.guideIds.filter(isShown) ?? []
    if (guideIds.length === 0) return suggestion
    // The index is taken after filtering, so the summary icon goes to the first guide that is
    // shown, even if an earlier one was dropped.
    const guides = guideIds.map((guideId, index) => guideAction(guideId, store, index === 0))
    return { ...suggestion, actions: [...suggestion.actions, ...guides] }
  })
}

function guideAction(guideId: string, { icons }: GuidesStore, isFirst: boolean): SuggestionActionDefinition {
  return {
    id: `${guideActionPrefix}_${guideId}`,
    caption: 'guide_me_action_button_caption',
    description: 'guide_me_action_button_description',
    type: 'flow',
    icon: isFirst ? icons.summaryIndication : undefined,
    suggestionSelectionIcon: icons.suggestionSelectionIcon,
    data: { flowId: 'guidance', input: { guideId } },
  } as SuggestionActionDefinition
}

/** The actions of a suggestion that start a guide. */
export function guidesOf({ actions }: ConfiguredSuggestion): SuggestionActionDefinition[] {
  return actions.filter(({ id }) => id.startsWith(guideActionPrefix))
}
