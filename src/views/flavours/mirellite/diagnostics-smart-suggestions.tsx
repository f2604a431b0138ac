/*
 * Lists what can be done about the test results, by category, and below that the ways on from the
 * page. Both exported views render Suggestions, one of them after trimming the categories. Data
 * runs down through Category to SuggestionItem, while presses and folds come back as events with
 * the ids they concern; the Done button calls done instead. The components here hold no state of
 * their own, so whether a suggestion is done or asks for feedback is read from the props on each
 * render.
 */
import { Chip, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsSmartSuggestionsView, Suggestion, SuggestionCategory } from '#contracts/diagnostics'
import { ActionControlKind, ButtonId, PanelExpansion, Severity } from '#shared'
import { CategoryHeading } from '../../diagnostics/results/category-heading.tsx'
import { severityCaption } from '../../diagnostics/results/severity-caption.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Action } from '../../widgets/buttons/action.tsx'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { pickSeverityStyle } from '../../widgets/icons/severity-style.ts'
import { Fold } from '../../widgets/layout/fold.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { Markup } from '../../widgets/text/markup.tsx'

type SuggestionsProps = ViewProps<DiagnosticsSmartSuggestionsView>

/** What the customer can do about the results, by category. Each suggestion is carried out with a press. */
export function MirelliteDiagnosticsSmartSuggestions(props: SuggestionsProps) {
  return <Suggestions {...props} />
}

/** The same in fewer words: without what a category is about, and with nothing more to do once something is done. */
export function OstreviteDiagnosticsSmartSuggestions({ categories, ...props }: SuggestionsProps) {
  // Makes copies, since the categories belong to the caller. A missing suggestionArray stays
  // missing, and Suggestions then leaves that category out. With alwaysShowActions false, a
  // suggestion that is done has no buttons in its opened fold either.
  const brief = categories.map(category => ({
    ...category,
    description: '',
    suggestionArray: category.suggestionArray?.map(suggestion => ({ ...suggestion, alwaysShowActions: false })),
  }))
  return <Suggestions {...props} categories={brief} />
}

function Suggestions(props: SuggestionsProps) {
  const { categories, strings, actions, navigationButton, event, done } = props
  const { classes, cx } = useStyles()
  // A category whose suggestions are missing or empty gets no list item. If none is left, the page
  // still shows its title and the ways on, under the noCategories class.
  const shown = categories.filter(({ suggestionArray = [] }) => suggestionArray.length > 0)
  // Done leaves the view with exit. Any other id goes out as a rerun that starts from runTests,
  // and the id tells which button was pressed.
  const goOn = (actionId: string) => {
    if (actionId === ButtonId.Done) done('exit')
    else event('rerunButtonSelected', { backpoint: 'runTests', actionId })
  }
  // A different navigationButton id makes React mount the page afresh, which drops whatever state
  // is kept below it.
  return (
    <Page
      key={navigationButton?.id}
      title={strings.suggestions_title}
      subtitle={strings.suggestions_subheader}
      classes={{ root: cx(classes.main, shown.length > 0 ? classes.hasCategories : classes.noCategories) }}
    >
      <ul className={classes.categories}>
        {shown.map(category => (
          <li key={category.id} className={classes.categoryAccordionHolder}>
            <Category {...props} category={category} />
          </li>
        ))}
      </ul>
      {actions && (
        <div className={classes.waysOn}>
          <Markup component="h2" variant="h4" html={actions.strings.title} />
          {actions.actions.map(({ id, type, strings }) => (
            <Action key={id} id={id} type={buttonKind(type)} strings={strings} onAction={goOn} />
          ))}
        </div>
      )}
    </Page>
  )
}

/** The main way on is filled; all others are texts. */
function buttonKind(type: ActionControlKind | undefined): ActionControlKind {
  // A missing type ends up as Text too.
  return type === ActionControlKind.Primary ? type : ActionControlKind.Text
}

/**
 * Draws a category as a fold if isExpandable is set, else flat with the same heading and content.
 * The props that are not taken out here go on to each SuggestionItem.
 */
function Category({ category, isExpandable, ...props }: SuggestionsProps & { category: SuggestionCategory }) {
  const { classes } = useStyles()
  const { id: categoryId, title, categoryIcon, description, defaultCollapsedCategory, suggestionArray = [] } = category
  const heading = <CategoryHeading title={title} icon={categoryIcon} />
  // One suggestion that is not a Blocker is enough to draw the list, and then it holds all of
  // them: one blocker among three still gives three items, while three blockers give no list, just
  // the description.
  const content = (
    <>
      <Markup component="p" html={description} className={classes.description} />
      {suggestionArray.some(({ severity }) => severity !== Severity.Blocker) && (
        <ul className={classes.suggestions}>
          {suggestionArray.map(suggestion => (
            <SuggestionItem key={suggestion.id} {...props} suggestion={suggestion} categoryId={categoryId} />
          ))}
        </ul>
      )}
    </>
  )
  if (!isExpandable) {
    return (
      <>
        <div className={classes.heading}>{heading}</div>
        {content}
      </>
    )
  }
  // A category without defaultCollapsedCategory starts open. Its event carries no
  // smartSuggestionId, which tells it from the same event sent by a suggestion.
  return (
    <Fold
      startsOpen={!defaultCollapsedCategory}
      classes={{ root: classes.categoryAccordionContainer, header: classes.heading, body: classes.content }}
      title={heading}
      onToggle={isOpen => props.event('accordionAction', { action: expansion(isOpen), categoryId })}
    >
      {content}
    </Fold>
  )
}

function expansion(isOpen: boolean): PanelExpansion {
  return isOpen ? PanelExpansion.Expand : PanelExpansion.Collapse
}

/**
 * categoryId comes along because each event of a suggestion also names the category it stands in.
 */
interface ItemProps extends Pick<SuggestionsProps, 'strings' | 'feedback' | 'event'> {
  suggestion: Suggestion
  categoryId: string
}

function SuggestionItem({ suggestion, categoryId, strings, feedback, event }: ItemProps) {
  const { classes, cx } = useStyles()
  const { id: suggestionId, icon, severity, isDone, askForFeedback, alwaysShowActions } = suggestion
  // A promotion shows no tags, even if it has some.
  const tags = suggestion.type !== 'promotion' && suggestion.tags && <Tags tags={suggestion.tags} />
  const doneLine = isDone && <DoneLine caption={suggestion.strings.performed_caption} />
  // Without actions this is false and not an empty box. If there are no tags and no done line
  // either, the closed summary is then truly empty, and its :empty style takes the padding away.
  // An action's icon that has no name in it is passed on as no icon.
  const buttons = suggestion.actions.length > 0 && (
    <div className={classes.buttons}>
      {suggestion.actions.map(({ id, state, strings, icon }) => (
        <Action
          key={id}
          id={id}
          state={state}
          strings={strings}
          icon={icon?.icon ? icon : undefined}
          onAction={actionId => event('suggestionAction', { suggestionId, actionId, categoryId })}
        />
      ))}
    </div>
  )
  const report = (isOpen: boolean) =>
    event('accordionAction', { action: expansion(isOpen), categoryId, smartSuggestionId: suggestionId })
  // Tags, done line and buttons are made once and placed twice, for the closed and the opened
  // fold. A done suggestion with alwaysShowActions shows only the line while closed, but the line
  // and the buttons once opened. The question for feedback stands outside the fold, so it shows
  // either way. The live region lets screen readers tell of such changes.
  return (
    <li className={classes.suggestionAccordionHolder} aria-live="polite">
      <Fold
        startsOpen={suggestion.defaultExpanded}
        onToggle={report}
        classes={{ header: classes.suggestionAccordionSummaryHolder, body: classes.details }}
        title={
          <span className={classes.suggestion}>
            <Icon icon={icon} classesIcon={cx(classes.icon, pickSeverityStyle(severity, classes))} />
            <Typography component="span" variant="h5">
              <Markup html={suggestion.strings.title} />
            </Typography>
          </span>
        }
        whileClosed={
          <div className={classes.summary}>
            {tags}
            {doneLine || buttons}
          </div>
        }
      >
        {tags}
        <Typography variant="subtitle2" className={pickSeverityStyle(severity, classes)}>
          <Markup html={severityCaption(severity, strings)} />
        </Typography>
        <Markup component="div" html={suggestion.strings.body} />
        {doneLine}
        {(alwaysShowActions || !isDone) && buttons}
      </Fold>
      {askForFeedback && feedback && (
        <div className={classes.feedback}>
          <Markup html={feedback.strings.caption} />
          <div className={classes.answers}>
            {feedback.actions.map(({ id, type, strings }) => (
              <Action
                key={id}
                id={id}
                type={type === ActionControlKind.Primary ? type : ActionControlKind.Secondary}
                strings={strings}
                onAction={actionId => event('suggestionFeedback', { suggestionId, actionId, categoryId })}
              />
            ))}
          </div>
        </div>
      )}
    </li>
  )
}

/**
 * Each tag is its own React key, so the tags of one suggestion have to differ.
 */
function Tags({ tags }: { tags: string[] }) {
  const { classes } = useStyles()
  return (
    <div className={classes.tags}>
      {tags.map(tag => (
        <Chip key={tag} size="small" label={tag} className={classes.tag} />
      ))}
    </div>
  )
}

/**
 * The default steps in only for an undefined caption; an empty string is passed on as it is.
 */
function DoneLine({ caption = 'Done' }: { caption?: string | undefined }) {
  const { classes } = useStyles()
  return (
    <Typography component="div" className={classes.done}>
      <MaterialIcon icon="checkCircleOutlined" />
      <Markup html={caption} />
    </Typography>
  )
}

/**
 * pickSeverityStyle gets the whole classes object, so error, warning and success should not be
 * renamed here alone. The empty classes have no rules of their own, but they are keys that a theme
 * can fill through styleOverrides under this name.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSmartSuggestions' })(({ palette, spacing }) => ({
  main: { '& h2 span span': { color: palette.primary.main } },
  hasCategories: {},
  noCategories: {},
  categories: { display: 'grid', gap: spacing(2), margin: spacing(2, 0, 0), padding: 0, listStyle: 'none' },
  categoryAccordionHolder: {},
  categoryAccordionContainer: { background: 'none', overflow: 'visible' },
  heading: { '& > *': { paddingInline: spacing(0.5) } },
  content: { padding: 0 },
  description: { margin: spacing(0, 0, 2), color: palette.text.secondary },
  suggestions: { display: 'grid', gap: spacing(1.5), margin: 0, padding: 0, listStyle: 'none' },
  suggestionAccordionHolder: { minWidth: 0 },
  suggestionAccordionSummaryHolder: {},
  suggestion: { display: 'flex', alignItems: 'center', gap: spacing(1.5), minWidth: 0 },
  icon: { maxWidth: 24, maxHeight: 24 },
  error: { color: palette.severity.error.main },
  warning: { color: palette.severity.warning.main },
  success: { color: palette.text.secondary },
  summary: { display: 'grid', gap: spacing(1), padding: spacing(0, 2, 2), '&:empty': { padding: 0 } },
  details: { display: 'grid', gap: spacing(1.5) },
  buttons: { display: 'flex', flexWrap: 'wrap', gap: spacing(1), '& > *': { minHeight: 44, padding: '10px 20px' } },
  tags: { display: 'flex', flexWrap: 'wrap', gap: spacing(0.5) },
  tag: { textTransform: 'uppercase' },
  done: { display: 'flex', alignItems: 'center', gap: spacing(1), color: palette.success.main, fontWeight: 600 },
  feedback: {
    display: 'flex',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: spacing(1, 2),
    marginTop: spacing(1),
    padding: spacing(1.5, 2),
    borderRadius: 16,
    background: palette.action.selected,
  },
  answers: { display: 'flex', gap: spacing(1) },
  waysOn: {
    display: 'grid',
    gap: spacing(1),
    width: '100%',
    maxWidth: 440,
    margin: `${spacing(4)} auto 0`,
    textAlign: 'center',
    '& > h2': { margin: spacing(0, 0, 1) },
  },
}))
