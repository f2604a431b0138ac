/*
 * Joins the article search to the view's events: what is typed goes out as an event, and the
 * articles found come back as a property. Without a wait, each change to a term that isn't empty
 * is sent at once.
 */
import type { DiagnosticsSmartSuggestionsView, ArticleSearch as Search } from '#contracts/diagnostics'
import type { ViewProps } from '../../display/view-props.ts'
import { Page } from '../../widgets/layout/page.tsx'
import { ArticleSearch } from './article-search.tsx'

type SuggestionsProps = ViewProps<DiagnosticsSmartSuggestionsView>

interface SuggestionsSearchProps extends Pick<SuggestionsProps, 'event' | 'searchedTutorials'> {
  search: Search
}

/** Takes the place of the suggestions while the customer looks for articles. */
export function SuggestionsSearch({ search, searchedTutorials = [], event }: SuggestionsSearchProps) {
  return (
    <Page>
      <ArticleSearch
        search={search}
        found={searchedTutorials}
        wait={0}
        onSearch={term => event('searchTerm', { term })}
        onClear={() => event('clearSearchedTutorials')}
        onChoose={({ id, strings: { title } }, searchTerm) => {
          // One choice sends two events: this one ties the article to the term, the next gives its
          // id and title.
          event('foundTutorial', { searchTerm, tutorialId: id })
          event('searchTermSelected', { id, title })
        }}
        onClose={searchTerm => event('stopSearch', { searchTerm })}
      />
    </Page>
  )
}
