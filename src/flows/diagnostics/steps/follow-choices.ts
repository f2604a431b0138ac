import { onPress } from '../../toolkit/index.ts'
import { buildContentViewActionId } from '../content/article-suggestion.ts'
import { testAgain } from '../run/rerun.ts'
import { createSuggestionActionListener, type SuggestionPress } from '../suggestions/action-listener.ts'
import { takeUpOffer } from '../suggestions/earned-offers.ts'
import { createSuggestionSelectedListener, type SuggestionChoice } from '../suggestions/selected-listener.ts'
import type { createShownSuggestions } from '../suggestions/shown-suggestions.ts'
import type { SuggestionListenerContext } from '../suggestions/suggestion-context.ts'
import type { SuggestionsPage } from '../suggestions/suggestions-card.ts'
import { workOnPhone } from '../without-phone.ts'

/**
 * Does what the customer chooses of the suggestions. Whatever opens over their page takes the app bar for itself, and may fail
 * with it: `takeAppBar` gives it back to the page.
 */
export function followChoices(
  context: SuggestionListenerContext,
  page: SuggestionsPage,
  shown: ReturnType<typeof createShownSuggestions>,
  takeAppBar: () => void,
  signal: AbortSignal,
): void {
  const { session } = context
  const { document, reporter, toolkit } = session
  const { action } = toolkit
  const update = () => page.updateIfShown(shown.changes())
  const overPage = <Result>(work: Promise<Result>) => work.finally(takeAppBar)

  const follow = createSuggestionActionListener(context)
  const press = async (pressed: SuggestionPress) => {
    const { categoryId, suggestionId } = pressed
    if (await action(takeUpOffer(context, pressed))) return
    const outcome = await overPage(action(follow(pressed)))
    if (outcome === 'nothing') return
    session.changedCategories.add(categoryId)
    if (document.options.suggestionIdsRequiringTestsRerun?.includes(suggestionId)) {
      await workOnPhone(session, () => testAgain(session, new Set([categoryId])))
      shown.refresh()
    }
    if (outcome === 'done') shown.markDone(suggestionId)
    if (shown.askWhetherItHelped(categoryId, suggestionId)) {
      reporter.logSuggestionFeedbackShown({ categoryId, suggestionId })
    }
    update()
  }
  page.on('suggestionAction', onPress(toolkit, press), signal)

  const open = createSuggestionSelectedListener(context)
  const isInGroup = ({ categoryId }: SuggestionChoice) =>
    Object.values(session.subCategories).some(groups => groups.some(({ id }) => id === categoryId))
  const openChosen = (choice: SuggestionChoice) => {
    const actionId = buildContentViewActionId(choice.suggestionId)
    return overPage(open(isInGroup(choice) ? { ...choice, autoRun: true, actionId } : choice))
  }
  page.on('suggestionSelected', onPress(toolkit, openChosen), signal)

  page.on('suggestionFeedback', ({ actionId, categoryId, suggestionId }) => {
    const suggestions = shown.categories().flatMap(category => category.suggestions)
    const { reportingName } = suggestions.find(({ id }) => id === suggestionId) ?? {}
    reporter.logSuggestionFeedback({ id: suggestionId, category: categoryId, actionId, reportingName })
    shown.markAnswered(suggestionId)
    shown.markDone(suggestionId, actionId === 'yes')
    update()
  })
}
