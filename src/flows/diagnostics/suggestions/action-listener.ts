import type { Device } from '#device'
import { isRecord, ViewStepName } from '#shared'
import { fillAddress, readOr } from '../../toolkit/index.ts'
import { articleSuggestion, buildContentViewAction, contentActionPrefix } from '../content/article-suggestion.ts'
import { createContentClient } from '../content/content-client.ts'
import type { ConfiguredSuggestion, SuggestionActionDefinition } from '../diagnostics-document.ts'
import { type SuggestionOutcome, suggestionActionHandlers } from './action-handlers.ts'
import { log, type SuggestionListenerContext } from './suggestion-context.ts'

/** A press on an action of a suggestion. */
export interface SuggestionPress {
  categoryId: string
  suggestionId: string
  actionId: string
  title?: string | undefined
}

/**
 * Carries out actions of suggestions. Answers, when all is done, what came of it; fails where the phone refuses.
 *
 *     const follow = createSuggestionActionListener({ session, categories: () => session.shownCategories })
 *     page.on('suggestionAction', onPress(toolkit, follow))
 */
export function createSuggestionActionListener(context: SuggestionListenerContext) {
  return async (
    { categoryId, suggestionId, actionId, title }: SuggestionPress,
    given?: ConfiguredSuggestion,
  ): Promise<SuggestionOutcome> => {
    const isArticle = actionId.startsWith(contentActionPrefix)
    const suggestion =
      given ??
      findSuggestion(context, categoryId, suggestionId) ??
      (isArticle ? articleSuggestion({ itemId: suggestionId, title }, categoryId) : undefined)
    if (isArticle && suggestion) return perform(context, suggestion, buildContentViewAction(suggestionId))
    const action = suggestion?.actions.find(({ id }) => id === actionId)
    if (!suggestion || !action) {
      log('There is no action %s of suggestion %s in category %s', actionId, suggestionId, categoryId)
      return 'nothing'
    }
    return perform(context, suggestion, action)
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
): Promise<SuggestionOutcome> {
  const { reporter, toolkit } = context.session
  const handler = Object.hasOwn(suggestionActionHandlers, type) ? suggestionActionHandlers[type] : undefined
  if (!handler) {
    log('Action %s of suggestion %s has the unknown type %s', actionId, suggestion.id, type)
    return 'nothing'
  }

  const { id, reportingName: friendlyName } = suggestion
  const followed = { id, actionId, friendlyName, actionType: type, solutionType }
  reporter.logCategorySuggestionAction(followed)
  toolkit.externalEvent('categorySuggestionAction', { suggestion: followed })
  const outcome = await handler(context, await withFilledAddress(context, data), suggestion)
  toolkit.event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsSmartSuggestions })
  reporter.logCategorySuggestionActionEnd({ id, actionId, outcome })
  return outcome
}

/** An address may tell the page that it leads to which phone it is about, and which journey led there. */
async function withFilledAddress(
  { session }: SuggestionListenerContext,
  data: SuggestionActionDefinition['data'],
): Promise<SuggestionActionDefinition['data']> {
  const { params } = data
  if (!isRecord(params) || typeof params.url !== 'string') return data
  const { device, deviceInfo, reporter, toolkit } = session
  const { tx } = toolkit
  const needsProvider = String(tx(params.url)).includes('providerDevice')
  const facts = {
    ...deviceInfo,
    ...(needsProvider && (await readProviderNames(device))),
    context: reporter.getContext(),
  }
  return { ...data, params: { ...params, url: fillAddress(params.url, facts, tx) } }
}

/** What the carrier's pages call the phone; nothing where they can't be asked. */
function readProviderNames(device: Device) {
  return readOr({ providerDeviceMake: '', providerDeviceModel: '' }, async () =>
    (await createContentClient(device)).getDeviceProviderMapping(),
  )
}
