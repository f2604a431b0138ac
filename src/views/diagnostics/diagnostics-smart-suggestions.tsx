/*
 * Lists suggestions by category, either in folds with a badge or in open sections, and sends the
 * customer's presses on as events. Input runs down from the page through category and card to
 * button. Presses come back up through a wrapped `event`, which also notes that something was done
 * and so unlocks the button for testing again. When `search` is given, a search view takes the
 * place of the whole page. Severity decides a card's colour, ring and caption.
 */
import { Button, Typography } from '@mui/material'
import { type Theme, useTheme } from '@mui/material/styles'
import { useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { ActionControl } from '#contracts'
import type { DiagnosticsSmartSuggestionsView, Suggestion, SuggestionCategory } from '#contracts/diagnostics'
import { ActionState, Severity } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { ActionButton } from '../widgets/buttons/action-button.tsx'
import { CustomButton } from '../widgets/buttons/custom-button.tsx'
import { CustomHoverButton } from '../widgets/buttons/custom-hover-button.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { Fold } from '../widgets/layout/fold.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { Markup } from '../widgets/text/markup.tsx'
import { severityCaption } from './results/severity-caption.ts'
import { SeverityLevelIcon } from './results/severity-level-icon.tsx'
import { SuggestionsSearch } from './search/suggestions-search.tsx'

type SuggestionsProps = ViewProps<DiagnosticsSmartSuggestionsView>

/** What the customer can do about the results, by category, each with how much it matters. */
export function DiagnosticsSmartSuggestions(props: SuggestionsProps) {
  const { categories, strings, navigationButton, search, event, done } = props
  const { classes } = useStyles()
  // Lives above the keyed `Page`, so it outlasts a change of navigation button, although the page
  // below is then built anew.
  const [hasActed, setActed] = useState(false)
  // A category with an empty or missing `suggestionArray` is dropped, so no heading stands over
  // nothing. Of three categories with two, zero and no suggestions, only the first is drawn.
  const shown = categories.filter(({ suggestionArray = [] }) => suggestionArray.length > 0)
  // Stands in for `event` in the categories and passes each call on unchanged. The flag only
  // rises: after a 'suggestionAction' any later event leaves it true. The page's own buttons call
  // `event` directly, as they do not count as acting on a suggestion.
  const report: typeof event = (name, ...data) => {
    setActed(hasActed || name === 'suggestionAction')
    event(name, ...data)
  }
  // Must stay below the hooks. React needs the same hooks in each render, and an earlier return
  // would change their number when `search` comes or goes.
  if (search) return <SuggestionsSearch {...props} search={search} />
  return (
    <Page
      // What was held back is a page of its own to the customer.
      key={navigationButton?.id}
      title={strings.suggestions_title}
      subtitle={strings.suggestions_subheader}
      width="wide"
      actions={
        <>
          <ActionButton
            variant="contained"
            button={navigationButton}
            onPress={id => (id === 'finish' ? done() : event('continueButtonSelected', {}))}
          />
          {strings.rerun_tests_button_caption && (
            <Button disabled={!hasActed} onClick={() => event('rerunButtonSelected', { backpoint: null })}>
              <Markup html={strings.rerun_tests_button_caption} />
            </Button>
          )}
        </>
      }
    >
      <Markup component="p" variant="subtitle2" html={strings.description} />
      <div className={classes.categories}>
        {shown.map(category => (
          <Category key={category.id} {...props} event={report} category={category} />
        ))}
      </div>
    </Page>
  )
}

function Category({ category, isExpandable, ...props }: SuggestionsProps & { category: SuggestionCategory }) {
  const { classes } = useStyles()
  const { id: categoryId, title, suggestionArray = [] } = category
  // Inside a fold's title the heading is a `span`; in an open section it is a real `h3`, with the
  // cards' `h4` titles beneath it. The look is the same in both cases.
  const heading = (
    <Typography component={isExpandable ? 'span' : 'h3'} variant="h3" className={classes.heading}>
      <Markup html={title} />
    </Typography>
  )
  // The category's id travels with each card because a card reports it along with the suggestion
  // and the action.
  const suggestions = (
    <ul className={classes.suggestions}>
      {suggestionArray.map(suggestion => (
        <SuggestionCard key={suggestion.id} {...props} suggestion={suggestion} categoryId={categoryId} />
      ))}
    </ul>
  )
  if (isExpandable) {
    // Hides the outer `title` within this branch; the category's text is already inside `heading`.
    const title = (
      <>
        {heading}
        <Badge suggestions={suggestionArray} />
      </>
    )
    return <Fold title={title}>{suggestions}</Fold>
  }
  return (
    <section>
      {heading}
      {suggestions}
    </section>
  )
}

/** The most important suggestion of a closed category, as a spot in its colour. */
function Badge({ suggestions }: { suggestions: Suggestion[] }) {
  const { classes } = useStyles()
  const theme = useTheme()
  // For each severity, the weightiest first, this takes the first suggestion that has it, then the
  // first hit of all. A list of Minor, Major, Major gives undefined, the first Major and the
  // Minor, so the first Major leads. List order decides only between equals.
  const leading = [Severity.Critical, Severity.Major, Severity.Minor]
    .map(severity => suggestions.find(suggestion => suggestion.severity === severity))
    .find(Boolean)
  // The leading suggestion alone counts: if it has no icon there is no badge, even when a lesser
  // one has an icon.
  if (!leading?.icon) return null
  return (
    <span className={classes.badge} style={{ background: severityColour(leading.severity, theme) }}>
      <Icon icon={leading.icon} classesIcon={classes.badgeIcon} />
    </span>
  )
}

/**
 * A card needs just these two of the view's props, although `Category` spreads all that it has
 * left.
 */
interface CardProps extends Pick<SuggestionsProps, 'strings' | 'event'> {
  suggestion: Suggestion
  categoryId: string
}

function SuggestionCard({ suggestion, categoryId, strings, event }: CardProps) {
  const { classes, cx } = useStyles()
  const theme = useTheme()
  // The suggestion's own `strings` become `texts`, because `strings` already names the captions
  // shared by the whole view.
  const { id: suggestionId, icon, severity, type, strings: texts, actions, isDone } = suggestion
  // A promotion goes without a severity caption, has its own background and a quiet first button,
  // and keeps its buttons even when `isDone` is set.
  const isPromotion = type === 'promotion'
  // Set as the text colour of the mark, so the caption inherits it.
  const color = severityColour(severity, theme)
  return (
    <li className={cx(classes.card, isPromotion && classes.promotion)}>
      <div className={classes.mark} style={{ color }}>
        {icon && (
          <span className={classes.circle}>
            <SeverityLevelIcon parts={severityParts[severity]} />
            <Icon icon={icon} classesIcon={classes.icon} />
          </span>
        )}
        {!isPromotion && <Markup variant="subtitle2" html={severityCaption(severity, strings)} />}
      </div>
      <div className={classes.texts}>
        <Markup component="h4" variant="h4" html={texts.title} />
        <Markup component="div" variant="body2" html={texts.body} />
      </div>
      <div className={classes.actions}>
        {isDone && !isPromotion ? (
          <CustomHoverButton variant="outlined" disabled>
            <Markup html={strings.severity_performed} />
          </CustomHoverButton>
        ) : (
          actions.map((action, index) => (
            <SuggestionButton
              key={action.id}
              action={action}
              isQuiet={isPromotion && index === 0}
              onPress={actionId => event('suggestionAction', { suggestionId, actionId, categoryId })}
            />
          ))
        )}
      </div>
    </li>
  )
}

interface ButtonProps {
  action: ActionControl
  /**
   * True only for the first action of a promotion.
   */
  isQuiet: boolean
  onPress(id: string): void
}

function SuggestionButton({ action: { id, state, strings }, isQuiet, onPress }: ButtonProps) {
  // A hidden action takes no place at all, while a disabled one stays visible. An action without a
  // state is shown and can be pressed.
  if (state === ActionState.Hidden) return null
  // The name needs its capital: JSX would take a lower-case `kind` for an HTML tag.
  const Kind = isQuiet ? CustomButton : CustomHoverButton
  return (
    <Kind variant={isQuiet ? 'text' : 'outlined'} disabled={state === ActionState.Disabled} onClick={() => onPress(id)}>
      <Markup html={strings?.caption} />
    </Kind>
  )
}

/** How many quarters of the ring around a suggestion's icon are drawn. */
const severityParts = { [Severity.Blocker]: 4, [Severity.Critical]: 3, [Severity.Major]: 2, [Severity.Minor]: 1 }

/**
 * Major and Minor are settled first, and whatever remains is red in some form. The cast is there
 * because `critical` is not part of the standard palette type; a theme may add it. Without it,
 * Critical and Blocker both get `palette.error.main`; with it, only Critical changes.
 */
function severityColour(severity: Severity, { palette }: Theme): string {
  if (severity === Severity.Major) return palette.warning.main
  if (severity === Severity.Minor) return palette.success.main
  const { critical = palette.error } = palette as { critical?: { main: string } }
  return (severity === Severity.Critical ? critical : palette.error).main
}

/**
 * Below `sm` a card stacks its parts and the mark is a row. From `sm` up the mark, texts and
 * actions stand in three columns and the mark turns into a column. `minWidth: 0` lets the texts
 * shrink instead of widening the grid. `icon` is taken out of the flow so that it lies over the
 * ring and not beside it.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSmartSuggestions' })(({ breakpoints, palette, shape, spacing }) => ({
  categories: { display: 'grid', gap: spacing(4), marginTop: spacing(3) },
  heading: { flex: 1 },
  suggestions: { display: 'grid', gap: spacing(2), margin: spacing(1.5, 0, 0), padding: 0, listStyle: 'none' },
  badge: {
    display: 'grid',
    placeItems: 'center',
    width: 24,
    height: 24,
    borderRadius: '50%',
    color: palette.background.paper,
  },
  badgeIcon: { maxWidth: 15, maxHeight: 15, fontSize: 15 },
  card: {
    display: 'grid',
    gap: spacing(2),
    padding: spacing(2.5),
    borderRadius: shape.borderRadius,
    background: palette.background.paper,
    [breakpoints.up('sm')]: { gridTemplateColumns: '112px 1fr minmax(min-content, 206px)', alignItems: 'center' },
  },
  promotion: { background: palette.background.default },
  mark: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(1.5),
    [breakpoints.up('sm')]: { flexDirection: 'column', gap: spacing(1), textAlign: 'center' },
  },
  circle: { position: 'relative', display: 'grid', placeItems: 'center', width: 48, height: 48 },
  icon: { position: 'absolute', maxWidth: 24, maxHeight: 24 },
  texts: { display: 'grid', gap: spacing(0.5), minWidth: 0, '& > *': { margin: 0 } },
  actions: { display: 'grid', gap: spacing(1) },
}))
