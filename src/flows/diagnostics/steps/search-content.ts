import type { Sent } from '#contracts'
import type { FoundArticle } from '#contracts/diagnostics'
import { type Overlay, onPress } from '../../toolkit/index.ts'
import { articleSuggestion, buildContentViewActionId } from '../content/article-suggestion.ts'
import { createExternalContentProvider, type ExternalContentProvider } from '../content/content-provider.ts'
import type { ConfiguredSuggestion } from '../diagnostics-document.ts'
import { type DiagnosticsSession, log } from '../session.ts'
import { createSuggestionSelectedListener } from '../suggestions/selected-listener.ts'

/** What a search offers, as pages list it. */
export function searchedTutorials(found: readonly ConfiguredSuggestion[]) {
  return found.map(({ id, title = '', body = '', severity, icon }) => ({
    id,
    catId: 'searchItem',
    strings: { title, body },
    severity,
    isDone: false,
    icon: typeof icon === 'string' ? { icon } : icon,
  }))
}

interface SearchPage {
  /** Shows what was found. */
  show(tutorials: Sent<FoundArticle>[]): void
}

/** Looks for articles from a page, and opens those that the customer chooses. Without a network nothing is found. */
export function createContentSearch(session: DiagnosticsSession, page: SearchPage, onSuppressBack: Overlay['run']) {
  const { device, document, reporter, toolkit } = session
  let provider: Promise<ExternalContentProvider> | undefined
  let found: ConfiguredSuggestion[] = []
  let lastTerm = ''
  const open = createSuggestionSelectedListener({ session, categories: () => [], found: () => found, onSuppressBack })

  async function search(term: string): Promise<ConfiguredSuggestion[]> {
    try {
      provider ??= createExternalContentProvider(device, toolkit)
      const { bindAdditionalContent, bindGuidesToSuggestions, getContent } = await provider
      const items = await getContent(term)
      const suggestions = items.map(item => articleSuggestion(item, 'searchItem', document.icons))
      return bindAdditionalContent(bindGuidesToSuggestions(suggestions))
    } catch (error) {
      log('nothing can be looked for: %O', error)
      provider = undefined
      return []
    }
  }

  return {
    async searchTerm({ term }: { term: string }): Promise<void> {
      lastTerm = term
      const suggestions = await toolkit.action(search(term))
      // The customer may have typed on.
      if (term !== lastTerm) return
      found = suggestions
      page.show(searchedTutorials(found))
    },
    searchTermSelected: onPress(toolkit, ({ id, title }: { id: string; title: string }) =>
      open({
        title,
        categoryId: '',
        suggestionId: id,
        autoRun: true,
        actionId: buildContentViewActionId(id),
        isSearch: true,
      }),
    ),
    foundTutorial: ({ searchTerm, tutorialId }: { searchTerm: string; tutorialId: string }) =>
      reporter.categorySummarySearch({ search_action: 'found', search_term: searchTerm, found: tutorialId }),
    stopSearch({ action, searchTerm }: { action?: string; searchTerm: string }) {
      const search_action = action === 'clear' ? 'clear' : 'close'
      reporter.categorySummarySearch({ search_action, search_term: searchTerm, found: 'false' })
      page.show([])
    },
  }
}
