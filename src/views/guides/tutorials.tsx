import { CircularProgress } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { TutorialsView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { Page } from '../widgets/layout/page.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { Categories } from './article-cards.tsx'
import { SearchField } from './search-field.tsx'
import { NothingFound, SearchResults } from './search-results.tsx'

/** Articles by category. Whoever presses the search field sees what is found in their place. */
export function Tutorials(props: ViewProps<TutorialsView>) {
  const { title, popular, categories, search, event } = props
  const { classes } = useStyles()
  const [term, setTerm] = useState('')
  const [isSearching, setSearching] = useState(Boolean(search.isSearchShown))
  const [wasShown, setWasShown] = useState(search.isSearchShown)
  // The view does not wait for the flow to open the search. The flow closes it.
  if (search.isSearchShown !== wasShown) {
    setWasShown(search.isSearchShown)
    setSearching(Boolean(search.isSearchShown))
    if (!search.isSearchShown) setTerm('')
  }
  const openSearch = () => {
    if (isSearching) return
    setSearching(true)
    event('showSearchOption', { show: true })
  }
  const openArticle = (articleId: string) => event('articleSelected', { articleId })
  return (
    <Page title={isSearching ? undefined : title} width="wide" classes={{ root: classes.root, title: classes.title }}>
      <SearchField
        className={classes.search}
        label={search.searchIcon?.accessibilityOptions?.ariaLabel ?? 'Search guides'}
        placeholder={search.placeholder}
        icon={search.searchIcon}
        value={term}
        onPress={openSearch}
        onChange={searchTerm => {
          openSearch()
          setTerm(searchTerm)
          event('searchTerm', { searchTerm })
        }}
      />
      {isSearching ? (
        <Found {...props} />
      ) : (
        <>
          {popular && (
            <Categories
              categories={[{ id: 'popular', title: popular.title, showAllString: '', articles: popular.items }]}
              onViewAllClicked={() => {}}
              onArticleClicked={openArticle}
            />
          )}
          <Categories
            categories={categories}
            onViewAllClicked={categoryId => event('showAllItemsInCategory', { categoryId })}
            onArticleClicked={openArticle}
          />
        </>
      )}
    </Page>
  )
}

function Found({ search, searchedContent, searchTerm, isSearchInProgress, event }: ViewProps<TutorialsView>) {
  const { classes } = useStyles()
  const words = useOwnWords()
  if (searchedContent.length > 0) {
    const results = searchedContent.map(({ itemId, ...found }) => ({ id: itemId, ...found }))
    const open = (articleId: string) => {
      const articleTitle = results.find(({ id }) => id === articleId)?.title ?? ''
      event('articleSelected', { articleId, articleTitle })
    }
    return <SearchResults results={results} onChoose={open} />
  }
  if (isSearchInProgress) return <CircularProgress className={classes.searching} aria-label={words.loading} />
  return searchTerm ? <NothingFound icon={search.searchNoResultsIcon} text={search.noResults} /> : null
}

const useStyles = makeStyles({ name: 'Tutorials' })(({ palette, spacing }) => ({
  root: {},
  title: { '& .primary': { color: palette.primary.main } },
  search: { margin: spacing(2, 0), '& .MuiInputBase-root': { background: palette.background.paper } },
  searching: { alignSelf: 'center', marginTop: spacing(5) },
}))
