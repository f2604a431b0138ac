/*
 * Shows one category as a grid of article cards under a search field. What is typed lives in the
 * component's own state, and the list is worked out from it again at each render, so nothing has
 * to be kept in step. The search never leaves the view; only the choice of an article does, as an
 * articleSelected event.
 */
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { CategoryView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { Icon } from '../widgets/icons/icon.tsx'
import { HeaderBlock } from '../widgets/layout/header-block.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Article } from './article-cards.tsx'
import { SearchField } from './search-field.tsx'
import { NothingFound } from './search-results.tsx'

/** The articles of a category, which the customer can narrow down by their titles. */
export function Category({ category, search, event }: ViewProps<CategoryView>) {
  const { classes } = useStyles()
  const [filter, setFilter] = useState('')
  // Spaces around the words and capitals make no difference, but the field itself keeps the text
  // as typed.
  const wanted = filter.trim().toLowerCase()
  // An empty search is part of any title, so the whole category shows at first. With " Battery "
  // only "Make your battery last longer" is left of the three sample articles, since descriptions
  // are not searched. An article without a title counts as an empty one and drops out as soon as
  // something is typed.
  const articles = category.articles.filter(({ title = '' }) => title.toLowerCase().includes(wanted))
  return (
    <Page width="wide" classes={{ root: classes.root }}>
      <div className={classes.heading}>
        <Icon icon={category.icon} classesIcon={classes.icon} materialProps={{ fontSize: 'inherit' }} />
        <HeaderBlock title={category.title} />
      </div>
      <SearchField
        className={classes.search}
        label={search.searchIcon?.accessibilityOptions?.ariaLabel ?? 'Search guides'}
        placeholder={search.placeholder}
        icon={search.searchIcon}
        value={filter}
        onChange={setFilter}
      />
      {articles.length > 0 ? (
        <ul className={classes.articles}>
          {articles.map(article => (
            <Article
              key={article.id}
              article={article}
              onArticleClicked={articleId => event('articleSelected', { articleId })}
            />
          ))}
        </ul>
      ) : (
        <NothingFound icon={search.searchNoResultsIcon} text={search.noResults} />
      )}
    </Page>
  )
}

/**
 * Columns are at least 280px wide, or the full width where there is less, so a narrow screen gets
 * one column and no overflow. Rows share one height through gridAutoRows. The icon inherits its
 * size, which is why fontSize stands in its class.
 */
const useStyles = makeStyles({ name: 'Category' })(({ palette, spacing }) => ({
  root: {},
  heading: { display: 'flex', alignItems: 'center', gap: spacing(1.5), '& > :last-child': { flex: 1, minWidth: 0 } },
  icon: { flex: 'none', maxWidth: 32, maxHeight: 32, color: palette.primary.main, fontSize: 32 },
  search: { margin: spacing(2, 0), '& .MuiInputBase-root': { background: palette.background.paper } },
  articles: {
    display: 'grid',
    gridTemplateColumns: 'repeat(auto-fill, minmax(min(100%, 280px), 1fr))',
    gridAutoRows: '1fr',
    gap: spacing(1.5),
    margin: 0,
    padding: 0,
  },
}))
