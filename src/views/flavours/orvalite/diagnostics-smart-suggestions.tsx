/*
 * Shows the advice for one or more categories, unless a card preview or the search takes over the
 * whole page. The main component drops categories with nothing to show and hands the rest to
 * `DynamicCategory`, which numbers its suggestions as steps, or to `Category`. The latter lifts
 * one urgent suggestion out with its actions, lists the others by title, and ends with foldable
 * groups of articles. No component here keeps state of its own: presses go out through `event`, or
 * through `done` at the finish, and new props bring the next picture.
 */
import { ButtonBase } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type {
  ArticleGroup,
  DiagnosticsSmartSuggestionsView,
  Suggestion,
  SuggestionCategory,
} from '#contracts/diagnostics'
import { Severity } from '#shared'
import { CardPreviewView } from '../../cards/card-preview-view.tsx'
import { SuggestionsSearch } from '../../diagnostics/search/suggestions-search.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { ActionButton } from '../../widgets/buttons/action-button.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { CustomLoader } from '../../widgets/layout/custom-loader.tsx'
import { Fold } from '../../widgets/layout/fold.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { Line, Lines } from './lines.tsx'

type SuggestionsProps = ViewProps<DiagnosticsSmartSuggestionsView>
/**
 * The callback type is taken from the view's props, so the smaller components below accept just
 * the events this view knows.
 */
type Event = SuggestionsProps['event']

/** What can be done in a category: the urgent first, and below it whatever else there is to do or to read. */
export function OrvaliteDiagnosticsSmartSuggestions(props: SuggestionsProps) {
  // `done` ends the view, while `event` reports something and leaves the view standing.
  const { categories, strings, navigationButton, search, isLoading, card, event, done } = props
  const { classes } = useStyles()
  // The order of these two exits matters: a card preview wins over a search that is present at the
  // same time. Both come after `useStyles`, because React needs the same hooks on every render.
  if (card?.showPreview) return <CardPreviewView preview={card.preview} event={event} />
  if (search) return <SuggestionsSearch {...props} search={search} />
  // Keeps a category that has a suggestion, a group of articles or the dynamic flag. The sum is
  // taken before the `||`: 0 + 0 without the flag gives false, while 0 + 2 gives true. An empty
  // category with the flag stays, and then shows its description with no steps.
  const shown = categories.filter(({ suggestionArray = [], subCategories = [], showDynamicCategory }) =>
    Boolean(suggestionArray.length + subCategories.length || showDynamicCategory),
  )
  // Counts the categories as they came in, not those in `shown`. With two categories of which one
  // is empty, the remaining one still gets its heading and the page its button.
  const isAboutAll = categories.length > 1
  // The key ties the page to the button's id. When that changes, say from `continue` to `finish`,
  // React mounts the page anew, and state held below it starts afresh.
  return (
    <Page
      key={navigationButton?.id}
      classes={{ content: classes.page }}
      actions={
        // From the page of one category, the way on is back to the others, once all of it was shown.
        (isAboutAll || navigationButton?.id === 'continue') && (
          <ActionButton
            variant="contained"
            button={navigationButton}
            onPress={id => (id === 'finish' ? done() : event('continueButtonSelected', {}))}
          />
        )
      }
    >
      {shown.map(category => (
        <section key={category.id} className={classes.category}>
          {isAboutAll && <Markup component="h2" variant="h3" html={category.title} />}
          {category.showDynamicCategory ? (
            <DynamicCategory category={category} event={event} />
          ) : (
            <Category {...props} category={category} />
          )}
        </section>
      ))}
      {shown.length === 0 && !isLoading && <Markup component="p" html={strings.suggestions_subheader} />}
      {isLoading && (
        <div className={classes.loading}>
          <CustomLoader size={40} color="primary" />
        </div>
      )}
    </Page>
  )
}

/**
 * Sets out a category that isn't dynamic. It gets all props of the page, but takes just the row
 * direction and the callback from them.
 */
function Category({
  category,
  shouldRowReverseSuggestion,
  event,
}: SuggestionsProps & { category: SuggestionCategory }) {
  const { classes } = useStyles()
  // The ribbons are drawn with the urgent suggestion, so `topRibbonArray` has no effect in a
  // category without one.
  const { id: categoryId, suggestionArray = [], subCategories = [], topRibbonArray = [] } = category
  // A critical suggestion that is done no longer counts as urgent; it moves to the list, where it
  // gets a check mark.
  const isUrgent = ({ severity, isDone }: Suggestion) => severity === Severity.Critical && !isDone
  // Takes the first match alone. With critical A done and critical B and C open, B stands on top
  // while A and C go to the list.
  const urgent = suggestionArray.find(isUrgent)
  // Leaves out the urgent one and repeated ids, which would also clash as React keys. For ids a,
  // b, a with b urgent, the second a is at place 2 but first found at 0, so one a remains. Sorting
  // works on the plain text of the titles, so tags don't affect the order, and case is ignored;
  // equal titles keep the order they came in. `filter` makes a new array, so `sort` doesn't
  // reorder the one in the props.
  const others = suggestionArray
    .filter(({ id }, place) => id !== urgent?.id && suggestionArray.findIndex(each => each.id === id) === place)
    .sort((a, b) => titleOf(a).localeCompare(titleOf(b), undefined, { sensitivity: 'base' }))
  return (
    <>
      {urgent && (
        <>
          <Urgent suggestion={urgent} categoryId={categoryId} event={event} />
          {topRibbonArray.map(({ id, icon, strings }) => (
            <DynamicTopRibbonSuggestion key={id} icon={icon} body={strings.body} event={event} />
          ))}
        </>
      )}
      {others.length > 0 && (
        <Lines>
          {others.map(suggestion => (
            <Line
              key={suggestion.id}
              className={shouldRowReverseSuggestion ? classes.reversed : undefined}
              onPress={() => event('suggestionSelected', { suggestionId: suggestion.id, categoryId })}
            >
              <span className={classes.title}>{titleOf(suggestion)}</span>
              {suggestion.isDone && <MaterialIcon icon="check_circle" className={classes.done} />}
              <Icon icon={suggestion.icon} classesIcon={classes.icon} />
              {suggestion.actions.map(({ id, icon }) => (
                <Icon key={id} icon={icon} classesIcon={classes.icon} />
              ))}
            </Line>
          ))}
        </Lines>
      )}
      <CategorySubTree subcategories={subCategories} event={event} />
    </>
  )
}

/** Plain text, to sort and to cut by. */
const titleOf = ({ strings: { title = '' } }: Suggestion) =>
  new DOMParser().parseFromString(title, 'text/html').body.textContent

/**
 * The prominent box for one suggestion. It shows the full body and a button for each action, where
 * the rows of the list show just icons for the actions.
 */
function Urgent({ suggestion, categoryId, event }: { suggestion: Suggestion; categoryId: string; event: Event }) {
  const { classes } = useStyles()
  // The `icon` and `strings` taken here belong to the suggestion. Inside the map over `actions`
  // the same names stand for the action's own, and `strings` may be missing there, hence the
  // default.
  const { id: suggestionId, icon, strings, actions } = suggestion
  return (
    <div className={classes.urgent}>
      <div className={classes.urgentTitle}>
        <Markup component="h2" variant="h3" html={strings.title} />
        <Icon icon={icon} classesIcon={classes.urgentIcon} />
      </div>
      <Markup component="div" html={strings.body} />
      {actions.map(({ id: actionId, icon, strings: { caption, description } = {} }) => (
        <ButtonBase
          key={actionId}
          className={classes.action}
          onClick={() => event('suggestionAction', { suggestionId, actionId, categoryId })}
        >
          <Icon icon={icon} />
          <span className={classes.title}>
            <Markup component="span" className={classes.actionText} html={description} />
            <Markup component="span" className={classes.actionCaption} html={caption} />
          </span>
          <MaterialIcon icon="chevron_right" />
        </ButtonBase>
      ))}
    </div>
  )
}

interface RibbonProps extends Pick<Suggestion, 'icon'> {
  /**
   * Markup whose links can raise an event; without it there is no ribbon.
   */
  body: string | undefined
  event: Event
}

/** A word on the matter, with links to the home screen's cards. */
function DynamicTopRibbonSuggestion({ icon, body, event }: RibbonProps) {
  const { classes } = useStyles()
  // An undefined or empty body leaves nothing to say, so the icon isn't drawn alone either.
  if (!body) return null
  return (
    <div className={classes.ribbon}>
      <Icon icon={icon} classesIcon={classes.ribbonIcon} />
      <Markup
        component="div"
        html={body}
        onLink={({ kind, target }) => {
          // Passes on links of the kind `event`, with their target as what the event carries.
          // Links of another kind raise nothing here.
          if (kind === 'event') event('onCardClick', target)
        }}
      />
    </div>
  )
}

/** A category whose suggestions are steps. */
function DynamicCategory({ category, event }: { category: SuggestionCategory; event: Event }) {
  // Unlike `Category`, this keeps the order it was given and neither sorts nor drops repeats, as
  // the number in front of a step comes from its place: the first, at index 0, shows 1.
  const { classes } = useStyles()
  const { id: categoryId, description, suggestionArray = [] } = category
  return (
    <>
      <h2 className={classes.heading}>{description}</h2>
      <Lines component="ol">
        {suggestionArray.map((suggestion, place) => (
          <Line
            key={suggestion.id}
            onPress={() => event('suggestionSelected', { suggestionId: suggestion.id, categoryId })}
          >
            <span className={classes.number}>{place + 1}</span>
            <span className={classes.title}>{titleOf(suggestion)}</span>
            <MaterialIcon icon="chevron_right" className={classes.icon} />
          </Line>
        ))}
      </Lines>
    </>
  )
}

/** Articles that belong together, below a heading that opens them. */
function CategorySubTree({ subcategories, event }: { subcategories: ArticleGroup[]; event: Event }) {
  // Nothing is drawn for an empty array.
  const { classes } = useStyles()
  // The group's id goes out as `categoryId`, not that of the category around it, and the article's
  // title is sent along, which the other rows don't do.
  return subcategories.map(({ id: categoryId, title, icon, expanded, items }) => (
    <Fold
      key={categoryId}
      startsOpen={expanded}
      title={
        <>
          <Icon icon={icon} classesIcon={classes.icon} />
          <Markup component="h3" variant="h5" html={title} />
        </>
      }
    >
      <Lines>
        {items.map(item => (
          <Line
            key={item.id}
            onPress={() => event('suggestionSelected', { suggestionId: item.id, categoryId, title: item.title })}
          >
            <Markup className={classes.title} html={item.title} />
            <Icon icon={item.icon} classesIcon={classes.icon} />
          </Line>
        ))}
      </Lines>
    </Fold>
  ))
}

/**
 * In `title`, `flex: 1` with `minWidth: 0` gives the text the width that is left and lets it
 * shrink, so that the icons, held by `flex: 'none'`, keep their size. `reversed` mirrors a row
 * without touching the order of its elements in the document.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSmartSuggestions' })(({ palette, shape, spacing }) => ({
  page: { gap: spacing(3) },
  category: { display: 'grid', gap: spacing(1.25) },
  loading: { display: 'grid', placeContent: 'center', height: 200 },
  urgent: {
    display: 'grid',
    gap: spacing(1.5),
    padding: spacing(2.5),
    borderRadius: shape.borderRadius,
    background: `linear-gradient(135deg, ${palette.primary.main}, ${palette.secondary.main})`,
    color: palette.primary.contrastText,
  },
  urgentTitle: { display: 'flex', justifyContent: 'space-between', gap: spacing(2) },
  urgentIcon: { flex: 'none', maxWidth: 40, maxHeight: 40, fontSize: 32 },
  action: {
    gap: spacing(1.5),
    minHeight: 48,
    padding: spacing(1, 2),
    borderRadius: 12,
    background: palette.background.paper,
    color: palette.primary.main,
    font: 'inherit',
    textAlign: 'start',
  },
  actionText: { display: 'block', color: palette.text.secondary },
  actionCaption: { display: 'block', fontWeight: 600 },
  ribbon: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    padding: spacing(1.5, 2),
    borderRadius: 12,
    background: palette.action.selected,
  },
  ribbonIcon: { flex: 'none', width: 40, height: 40, fontSize: 40, color: palette.primary.main },
  heading: { margin: 0, font: 'inherit', fontSize: '1.25rem', fontWeight: 600 },
  reversed: { flexDirection: 'row-reverse' },
  title: { flex: 1, minWidth: 0, overflow: 'hidden', textOverflow: 'ellipsis' },
  done: { color: palette.success.main },
  icon: { flex: 'none', maxWidth: 28, maxHeight: 28, color: palette.action.active },
  number: {
    display: 'grid',
    flex: 'none',
    placeContent: 'center',
    width: 32,
    height: 32,
    border: '2px solid',
    borderRadius: '50%',
    color: palette.primary.main,
  },
}))
