/*
 * Shows the state of the phone with the ways on from there, or falls back to the general results
 * view when there is no `dashboard`. `Overview` holds the state and switches between three
 * pictures: the article search, the list of all categories, and the start page made of
 * `Dashboard`, `HelpTopics` and `Cards`. The small components report presses or call the functions
 * `Overview` gives them, which send an event and then change the state. A change of
 * `shouldViewSearchedTutorials` from outside overrides what the user had opened.
 */
import { Badge, Button, ButtonBase, IconButton } from '@mui/material'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsSummaryView } from '#contracts/diagnostics'
import { Severity } from '#shared'
import { DiagnosticsSummary } from '../../diagnostics/diagnostics-summary.tsx'
import { passedLine } from '../../diagnostics/results/result-groups.ts'
import { ArticleSearch } from '../../diagnostics/search/article-search.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { useClosedByBack } from '../../widgets/home/back-capture.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { Dashboard } from './dashboard.tsx'
import { Line, Lines } from './lines.tsx'

type SummaryProps = ViewProps<DiagnosticsSummaryView>

/** Journeys that know nothing of the phone as a whole show their results alone. */
export function OrvaliteDiagnosticsSummary(props: SummaryProps) {
  // The choice is made a level above the hooks of `Overview`, so those run unconditionally. Should
  // `dashboard` come or go, React swaps the component, and the state of `Overview` is lost.
  return props.dashboard ? <Overview {...props} /> : <DiagnosticsSummary {...props} />
}

/** How the phone is as a whole, with the ways to each category's advice, to articles and to more help. */
function Overview(props: SummaryProps) {
  // `asked` is false when the prop is missing, so that missing and false don't count as a change
  // further down.
  const { dashboard, search, shouldViewSearchedTutorials: asked = false, previousSearchTerm, tutorials = [] } = props
  const { showContinueButton, strings, event } = props
  const { classes } = useStyles()
  // The search also opens at the start when there is a term from before. That term is read here on
  // the first render alone; later changes to it don't open the search.
  const [isSearching, setSearching] = useState(asked || Boolean(previousSearchTerm))
  const [showsAll, setShowsAll] = useState(props.shouldViewAllCategories ?? false)
  // Remembers the value of `asked` that the state was last matched to.
  const [lastAsked, setLastAsked] = useState(asked)
  // Follows the prop during render rather than in an effect, so React starts over before it draws
  // the children with stale state. When `asked` goes from false to true, the search opens and the
  // full list closes; on the next pass both values are true and the block is skipped. Without
  // `setLastAsked` the condition would stay true and the renders would not end.
  if (lastAsked !== asked) {
    setLastAsked(asked)
    setSearching(asked)
    setShowsAll(false)
  }
  // Leaves `showsAll` as it is, so a search opened from the full list returns to that list when
  // closed.
  const openSearch = () => {
    event('startSearch')
    setSearching(true)
  }
  const openAll = () => {
    event('viewAllCategories')
    setShowsAll(true)
  }
  // Serves both the arrow in the bar and the captured back, so either way sends the same event.
  const closeAll = () => {
    event('backButtonClicked')
    setShowsAll(false)
  }
  // Hands over the closing function just while the full list is what the user sees. The hook
  // itself is called on every render, and has to stay above the early return for the search.
  useClosedByBack(showsAll && !isSearching ? closeAll : undefined)

  // Needs the search data too. If `isSearching` is true but `search` is missing, the ordinary page
  // is drawn.
  if (isSearching && search) {
    return (
      <Page>
        <ArticleSearch
          search={search}
          found={tutorials}
          startsWith={previousSearchTerm}
          wait={search.debounceWait ?? 300}
          onSearch={term => event('searchTerm', { term })}
          onClear={searchTerm => event('stopSearch', { action: 'clear', searchTerm })}
          onChoose={({ id, strings: { title } }, searchTerm) => {
            // Two events go out for one choice, in this order: the first ties the article to the
            // term that found it, the second names the article with its title.
            event('foundTutorial', { searchTerm, tutorialId: id })
            event('searchTermSelected', { id, title })
          }}
          onClose={searchTerm => {
            // Closing differs from clearing in its `action`, and in that it also leaves the
            // search; after clearing, the search stays open.
            event('stopSearch', { action: 'close', searchTerm })
            setSearching(false)
          }}
        />
      </Page>
    )
  }
  // A clickable dashboard suppresses the button below, even with `showContinueButton` set. The
  // button stays while the full list is shown, as `showsAll` has no part in this.
  const goesOn = showContinueButton && !dashboard?.clickable
  return (
    <Page
      classes={{ content: classes.page }}
      actions={
        goesOn && (
          <Button variant="contained" onClick={() => event('runSuggestions')}>
            <Markup html={strings.diagnostics_summary_tests_results_solutions_button_label} />
          </Button>
        )
      }
    >
      {showsAll ? (
        <AllCategories {...props} onClose={closeAll} onSearch={openSearch} />
      ) : (
        <>
          <Dashboard {...props} />
          <HelpTopics {...props} onOpen={openAll} onSearch={openSearch} />
          <Cards {...props} />
        </>
      )}
    </Page>
  )
}

/** Leads on to all categories, and to the search. */
function HelpTopics({ categories, icons = {}, search, strings, onOpen, onSearch }: SummaryProps & Ways) {
  // The search box here is a button that looks like a field: a press calls `onSearch`, which swaps
  // in the real search. Without `search` it is left out.
  const { classes } = useStyles()
  return (
    <section className={classes.topics}>
      <ButtonBase className={classes.topicsButton} onClick={onOpen}>
        <span className={classes.texts}>
          <Markup component="h2" variant="h3" html={strings.title} />
          <Markup html={passedLine(categories, strings)} />
        </span>
        <Markup variant="body2" html={strings.promoted_category_view_all} />
        <Icon icon={icons.helpTopicsIcon ?? { icon: 'chevron_right' }} />
      </ButtonBase>
      {search && (
        <ButtonBase className={classes.searchBox} onClick={onSearch}>
          <Markup html={strings.diagnostics_summary_search_placeholder} />
          <Icon icon={icons.helpSectionSearchIcon ?? search.searchBox.icon} />
        </ButtonBase>
      )}
    </section>
  )
}

/**
 * What `HelpTopics` needs from `Overview`, where the state behind both lives.
 */
interface Ways {
  onOpen(): void
  onSearch(): void
}

/**
 * Lists the categories that aren't promoted, in the order given. The red mark appears when at
 * least one suggestion is critical, so a category with none or without suggestions goes unmarked.
 */
function AllCategories(props: SummaryProps & { onClose(): void; onSearch(): void }) {
  // `search` is optional, so the back arrow has an icon of its own to fall back on, and the button
  // for searching is dropped.
  const { categories, search, strings, event, onClose, onSearch } = props
  const { classes } = useStyles()
  return (
    <>
      <div className={classes.bar}>
        <IconButton aria-label="back" onClick={onClose}>
          <Icon icon={search?.closeButton?.icon ?? { icon: 'arrow_back' }} />
        </IconButton>
        <Markup component="h2" variant="h3" className={classes.texts} html={strings.title} />
        {search && (
          <IconButton aria-label={strings.diagnostics_summary_search_placeholder} onClick={onSearch}>
            <Icon icon={search.searchBox.icon ?? { icon: 'search' }} />
          </IconButton>
        )}
      </div>
      <Lines>
        {categories
          .filter(({ isPromoted }) => !isPromoted)
          .map(({ id: categoryId, title, categoryIcon, suggestions = [] }) => (
            <Line
              key={categoryId}
              onPress={() =>
                event('categorySelected', {
                  categoryId,
                  shouldViewAllCategories: true,
                  shouldRowReverseSmartSuggestion: false,
                })
              }
            >
              <Badge
                invisible={!suggestions.some(({ severity }) => severity === Severity.Critical)}
                badgeContent={<MaterialIcon icon="error" className={classes.urgent} />}
              >
                <Icon icon={categoryIcon} classesIcon={classes.categoryIcon} />
              </Badge>
              <Markup className={classes.texts} html={title} />
              <MaterialIcon icon="chevron_right" className={classes.arrow} />
            </Line>
          ))}
      </Lines>
    </>
  )
}

/**
 * A card's picture, badge and header may each be missing, and the row is still drawn and can be
 * pressed.
 */
function Cards({ cards = [], strings, event }: SummaryProps) {
  const { classes } = useStyles()
  // Leaves out the heading together with the list, so it doesn't stand above nothing.
  if (cards.length === 0) return null
  return (
    <section>
      <Markup component="h2" variant="h4" html={strings.diagnostics_summary_cards_title} />
      <Lines>
        {cards.map(({ id: cardId, cardHeader, cardContent, cardMedia, badge }) => (
          <Line key={cardId} onPress={() => event('cardClicked', { cardId })}>
            <Badge badgeContent={badge?.content} color="error">
              <Icon icon={cardMedia?.image} classesIcon={classes.cardImage} />
            </Badge>
            <span className={classes.texts}>
              <Markup html={cardContent} />
              <strong>
                <Markup html={cardHeader?.title} /> <Icon icon={cardHeader?.icon} />
              </strong>
            </span>
          </Line>
        ))}
      </Lines>
    </section>
  )
}

/**
 * The negative inline margin of `bar` offsets the padding of the icon buttons at its ends,
 * bringing their icons nearer to the edge of the content.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSummary' })(({ palette, shape, spacing }) => ({
  page: { gap: spacing(3) },
  bar: { display: 'flex', alignItems: 'center', gap: spacing(0.5), marginInline: spacing(-1) },
  topics: {
    display: 'grid',
    gap: spacing(1.5),
    padding: spacing(1.5),
    borderRadius: shape.borderRadius,
    background: palette.secondary.main,
    color: palette.secondary.contrastText,
  },
  topicsButton: { gap: spacing(1), minHeight: 44, padding: spacing(0.5), font: 'inherit', textAlign: 'start' },
  searchBox: {
    justifyContent: 'space-between',
    minHeight: 48,
    padding: spacing(1, 2),
    borderRadius: 12,
    background: palette.background.paper,
    color: palette.text.secondary,
    font: 'inherit',
  },
  texts: { flex: 1, minWidth: 0, display: 'grid', overflowWrap: 'anywhere' },
  categoryIcon: { maxWidth: 28, maxHeight: 28, color: palette.primary.main },
  urgent: { color: palette.error.main, fontSize: 18 },
  arrow: { color: palette.action.active },
  cardImage: { maxWidth: 48, maxHeight: 48, fontSize: 40, color: palette.primary.main },
}))
