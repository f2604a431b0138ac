import { isRecord, ViewStepName } from '#shared'
import { articleSuggestion, buildContentViewAction, contentActionPrefix } from '../content/article-suggestion.ts'
import type { ConfiguredSuggestion, SuggestionActionDefinition } from '../diagnostics-document.ts'
import { suggestionActionHandlers } from './action-handlers.ts'
import { log, type SuggestionListenerContext } from './suggestion-context.ts'

/** A press on an action of a suggestion. */
export interface SuggestionPress {
  categoryId: string
  suggestionId: string
  actionId: string
  title?: string | undefined
}

/**
 * Carries out actions of suggestions. The promise ends when all is done; it fails where the phone refuses.
 *
 *     const follow = createSuggestionActionListener({ session, categories: () => session.shownCategories })
 *     page.on('suggestionAction', onPress(toolkit, follow))
 */
export function createSuggestionActionListener(context: SuggestionListenerContext) {
  return async (
    { categoryId, suggestionId, actionId, title }: SuggestionPress,
    given?: ConfiguredSuggestion,
  ): Promise<void> => {
    const isArticle = actionId.startsWith(contentActionPrefix)
    const suggestion =
      given ??
      findSuggestion(context, categoryId, suggestionId) ??
      (isArticle ? articleSuggestion({ itemId: suggestionId, title }, categoryId) : undefined)
    if (isArticle && suggestion) return perform(context, suggestion, buildContentViewAction(suggestionId))
    const action = suggestion?.actions.find(({ id }) => id === actionId)
    if (!suggestion || !action) {
      return log('There is no action %s of suggestion %s in category %s', actionId, suggestionId, categoryId)
    }
    await perform(context, suggestion, action)
  }
}

/** The suggestion as the page shows it in that category. */
export function findSuggestion(
  { categories }: SuggestionListenerContext,
  categoryId: string,
  suggestionId: string,
): ConfiguredSuggestion | undefined {
  const category = categories().find(({ id }) => id === categoryId)
  return category?.suggestions.find(({ id }) => id === suggestionId)
}

async function perform(
  context: SuggestionListenerContext,
  suggestion: ConfiguredSuggestion,
  { id: actionId, type, solutionType = '', data }: SuggestionActionDefinition,
): Promise<void> {
  const { hostEvents, reporter, toolkit } = context.session
  const handler = Object.hasOwn(suggestionActionHandlers, type) ? suggestionActionHandlers[type] : undefined
  if (!handler) return log('Action %s of suggestion %s has the unknown type %s', actionId, suggestion.id, type)

  const { id, reportingName: friendlyName } = suggestion
  const followed = { id, actionId, friendlyName, actionType: type, solutionType }
  reporter.logCategorySuggestionAction(followed)
  hostEvents.categorySuggestionAction(followed)
  await handler(context, withFilledAddress(context, data), suggestion)
  toolkit.event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsSmartSuggestions })
}

/** An address may tell the page that it leads to which phone it is about, and which journey led there. */
function withFilledAddress(
  { session }: SuggestionListenerContext,
  data: SuggestionActionDefinition['data'],
): SuggestionActionDefinition['data'] {
  const { params } = data
  if (!isRecord(params) || typeof params.url !== 'string') return data
  const { deviceInfo, reporter, toolkit } = session
  // Some models are called "S20+", and that is no part of an address as it stands.
  const facts = Object.entries(deviceInfo).map(([name, fact]) => [name, encodeURIComponent(String(fact ?? ''))])
  const context = reporter.vantrelLogger.getAllContext()
  const url = String(toolkit.tx(params.url, { ...Object.fromEntries(facts), context }))
  return { ...data, params: { ...params, url } }
}
