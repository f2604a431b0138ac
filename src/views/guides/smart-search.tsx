import { CircularProgress } from '@mui/material'
import { useEffect, useEffectEvent, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { SmartSearchView } from '#contracts/guides'
import type { ViewProps } from '../display/view-props.ts'
import { OptionList } from '../widgets/buttons/option-list.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { useOwnWords } from '../widgets/text/own-words.ts'
import { SearchField } from './search-field.tsx'
import { NothingFound, SearchResults } from './search-results.tsx'

/** How long the customer stops typing before the search begins, in milliseconds. */
const pause = 1200

/** The customer describes the trouble and picks what fits, or another way on. */
export function SmartSearch(props: ViewProps<SmartSearchView>) {
  const { strings, icons, actions, event } = props
  const { classes } = useStyles()
  const [term, setTerm] = useState(props.term ?? '')
  const [asked, setAsked] = useState(term)
  const ask = useEffectEvent(() => {
    setAsked(term)
    event('searchTerm', { value: term })
  })
  useEffect(() => {
    if (term === asked) return
    const timer = setTimeout(ask, pause)
    return () => clearTimeout(timer)
  }, [term, asked])
  return (
    <Page title={strings.title} classes={{ root: classes.root, title: classes.title }}>
      <SearchField
        autoFocus
        className={classes.search}
        label={strings.searchPlaceholder}
        placeholder={strings.searchPlaceholder}
        icon={icons.searchIcon}
        clearIcon={icons.clearIcon}
        value={term}
        onChange={setTerm}
      />
      {term && <Found {...props} />}
      {actions.length > 0 && (
        <footer className={classes.otherWays}>
          <Markup component="p" html={strings.bottomSectionTitle} />
          <OptionList
            isColumn
            isOutlined
            options={actions.map(({ id, caption, variant = '' }) => ({ id, caption, level: levels[variant] }))}
            onChoose={id => event('actionSelected', { id })}
          />
        </footer>
      )}
    </Page>
  )
}

/** How much each kind of button stands out. */
const levels: Record<string, string> = { contained: 'primary', outlined: 'secondary' }

function Found({ strings, icons, results, finishedSearch, event }: ViewProps<SmartSearchView>) {
  const { classes } = useStyles()
  const words = useOwnWords()
  if (!finishedSearch) return <CircularProgress className={classes.searching} aria-label={words.loading} />
  if (!results) return <NothingFound icon={icons.noResultIcon} text={strings.noResultsText} />
  const choose = (id: string) => {
    const option = results.find(result => result.id === id)
    if (option) event('optionSelected', { option })
  }
  return <SearchResults results={results.map(({ id, title }) => ({ id, title }))} onChoose={choose} />
}

const useStyles = makeStyles({ name: 'SmartSearch' })(({ palette, spacing }) => ({
  root: {},
  title: { '& .primary': { color: palette.primary.main } },
  search: { margin: spacing(2, 0), '& .MuiInputBase-root': { background: palette.background.paper } },
  /** At the bottom of the screen, where the results leave room for that. */
  otherWays: {
    display: 'grid',
    gap: spacing(1.5),
    width: '100%',
    maxWidth: 440,
    margin: 'auto auto 0',
    paddingTop: spacing(4),
    textAlign: 'center',
  },
  searching: { alignSelf: 'center', marginTop: spacing(5) },
}))
