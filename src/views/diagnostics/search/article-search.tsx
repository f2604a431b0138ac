import { ClickAwayListener } from '@mui/material'
import { useEffect, useRef, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { FoundArticle, ArticleSearch as Search } from '#contracts/diagnostics'
import { SearchField } from '../../guides/search-field.tsx'
import { NothingFound, SearchResults } from '../../guides/search-results.tsx'
import { Action } from '../../widgets/buttons/action.tsx'
import { useClosedByBack } from '../../widgets/home/back-capture.ts'
import { appear } from '../../widgets/layout/appear.ts'
import { useAllWords } from '../../widgets/text/all-words.ts'

interface ArticleSearchProps {
  search: Search
  found: FoundArticle[]
  /** What the customer looked for before. */
  startsWith?: string | undefined
  /** How long the customer must have stopped typing before it is looked for, in milliseconds. */
  wait: number
  onSearch(term: string): void
  onClear(term: string): void
  onChoose(article: FoundArticle, term: string): void
  onClose(term: string): void
}

/** Looks for articles in the place of the rest of the page, until it is closed or a press goes elsewhere. */
export function ArticleSearch(props: ArticleSearchProps) {
  const { search, found, startsWith = '', wait, onSearch, onClear, onChoose, onClose } = props
  const { searchBox, closeButton, clearButton, noResultsMessage } = search
  const { classes } = useStyles()
  const words = useAllWords()
  const { label = '', placeholder = '', defaultValue = '', helperText } = searchBox.strings
  const [term, setTerm] = useState(startsWith || defaultValue)
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const lookFor = (wanted: string) => {
    clearTimeout(timer.current)
    if (wait > 0) timer.current = setTimeout(() => onSearch(wanted), wait)
    else onSearch(wanted)
  }
  // biome-ignore lint/correctness/useExhaustiveDependencies: what stands there from the start is looked for once
  useEffect(() => {
    if (term) lookFor(term)
    return () => clearTimeout(timer.current)
  }, [])
  const change = (typed: string) => {
    setTerm(typed)
    if (typed) return lookFor(typed)
    clearTimeout(timer.current)
    onClear(term)
  }
  const close = () => onClose(term)
  // An article lies over the search until the focus comes back to it. It comes with the press that closes the article, which is
  // no press beside the search.
  const [isReading, setReading] = useState(false)
  useClosedByBack(isReading ? undefined : close)
  return (
    <ClickAwayListener onClickAway={() => isReading || close()}>
      <search className={classes.search} onFocus={() => isReading && setTimeout(setReading, 0, false)}>
        <div className={classes.bar}>
          {closeButton && <Action {...closeButton} label={words.closeSearch} onAction={close} />}
          <SearchField
            autoFocus
            value={term}
            label={label || placeholder}
            placeholder={placeholder}
            helperText={helperText}
            icon={searchBox.icon}
            clearIcon={clearButton?.icon}
            onChange={change}
          />
        </div>
        {found.length > 0 ? (
          <SearchResults
            results={found.map(({ id, icon, strings }) => ({ id, icon, title: strings.title }))}
            onChoose={id => {
              const article = found.find(each => each.id === id)
              if (!article) return
              setReading(true)
              onChoose(article, term)
            }}
          />
        ) : (
          term && (
            <div key={term} className={classes.nothing}>
              <NothingFound text={noResultsMessage} />
            </div>
          )
        )}
      </search>
    </ClickAwayListener>
  )
}

const useStyles = makeStyles()(({ spacing }) => ({
  search: { display: 'flex', flexDirection: 'column', gap: spacing(2), flex: 1 },
  /** The button stands beside the field, not beside what stands below that. */
  bar: {
    display: 'flex',
    alignItems: 'start',
    gap: spacing(0.5),
    marginInlineStart: spacing(-1),
    '& > button': { marginTop: 4 },
  },
  /** Not before the answer can have come. */
  nothing: { animation: `${appear} 150ms 1s backwards` },
}))
