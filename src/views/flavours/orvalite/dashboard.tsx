/*
 * Draws the coloured box that sums up the phone's state, as one large button with a list that
 * folds out below it. The summary in `dashboard` decides what the button says and whether it can
 * unfold anything. A press is reported through `event` first, and then flips the local `isOpen`,
 * which drives the arrow, the caption and the `Collapse`. The list comes from `CategoryLines` when
 * there is a `goodDescription`, and from `AlertLines` otherwise; both build their rows with `Way`,
 * so a press on a row ends in `event` too.
 */
import { Button, ButtonBase, CircularProgress, Collapse } from '@mui/material'
import { useId, useState } from 'react'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { DiagnosticsSummaryView } from '#contracts/diagnostics'
import { Severity } from '#shared'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { Markup } from '../../widgets/text/markup.tsx'
import { Line, Lines } from './lines.tsx'

/**
 * The box takes the props of the whole summary page, since its rows need `categories` and
 * `strings` as well as `dashboard`.
 */
type DashboardProps = ViewProps<DiagnosticsSummaryView>

/** How the phone is. A press on it starts the tests where none have run, and else shows what that is made of. */
export function Dashboard(props: DashboardProps) {
  // The empty default lets the destructuring below work without a summary; the box then counts as
  // having results and as listed.
  const { dashboard = {}, icons, strings, event } = props
  const { classes, cx } = useStyles()
  const [isOpen, setOpen] = useState(false)
  const id = useId()
  const { title, status, description, goodDescription, statusIcon, clickable, showLoader } = dashboard
  // Picks between two faces of the button. With `clickable` true and no `goodDescription` it is
  // the large title with the scan caption; in the other cases it is a small title above the
  // status, with the show-more arrow.
  const hasResults = goodDescription !== undefined || !clickable
  // A `description` takes the place of the list. Missing or empty, it leaves the box expandable,
  // and the aria attributes are set for that case alone.
  const isListed = !description
  // The click is reported whether or not there is a list, so a box with a `description` sends
  // `dashboardClicked` and nothing more.
  const press = () => {
    event('dashboardClicked')
    if (!isListed) return
    // Carries the state from before the press: false when the list is about to open, true when it
    // is about to close.
    event('showMoreClicked', isOpen)
    setOpen(!isOpen)
  }
  return (
    <section className={classes.dashboard}>
      <ButtonBase
        className={classes.head}
        aria-expanded={isListed ? isOpen : undefined}
        aria-controls={isListed ? id : undefined}
        onClick={press}
      >
        <span className={classes.texts}>
          <Markup
            component="h2"
            variant={hasResults ? 'subtitle2' : 'h2'}
            className={cx(hasResults && classes.small)}
            html={title}
          />
          {hasResults && <Markup variant="h3" html={status} />}
          <Markup html={description ?? goodDescription?.description} />
          <span className={classes.more}>
            {hasResults ? (
              <>
                {!isOpen && <Markup html={strings.diagnostics_show_more} />}
                <MaterialIcon icon={isOpen ? 'expand_less' : 'expand_more'} />
              </>
            ) : (
              <>
                {showLoader ? <CircularProgress size={14} color="inherit" /> : <Icon icon={dashboard.scanButtonIcon} />}
                <Markup html={dashboard.scanButtonCaption} />
              </>
            )}
          </span>
        </span>
        <Icon icon={statusIcon} classesIcon={classes.statusIcon} />
      </ButtonBase>
      {isListed && (
        <Collapse id={id} in={isOpen} mountOnEnter unmountOnExit>
          <div className={classes.lines}>
            <Lines>{goodDescription ? <CategoryLines {...props} /> : <AlertLines {...props} />}</Lines>
          </div>
          {strings.diagnostics_summary_status_report_button && (
            <Button
              color="inherit"
              endIcon={<Icon icon={icons?.viewTutorialsIcon} />}
              onClick={() => event('statusReportClicked')}
            >
              <Markup html={strings.diagnostics_summary_status_report_button} />
            </Button>
          )}
        </Collapse>
      )}
    </section>
  )
}

/** How each category is, of a phone on which nothing is urgent. */
function CategoryLines({ dashboard, event }: DashboardProps) {
  // Without a `goodDescription` the list falls back to an empty array, so the map below yields no
  // rows.
  const { listStrings = [], goToCatIcon } = dashboard?.goodDescription ?? {}
  // The entry's own `event` field is renamed to `kind`, because the name `event` is already the
  // callback from the props and would be shadowed.
  return listStrings.map(({ name, categoryId, permissionIndication, icon, event: kind }) => (
    <Way
      key={categoryId}
      icon={icon}
      goToIcon={goToCatIcon}
      text={`${name}: ${permissionIndication}`}
      onPress={() => {
        // Its tests run once more, and ask for what they miss.
        if (kind === 'retest') event('retest', { runNonExecutedTests: true, categories: [categoryId] })
        else event('categorySelected', { categoryId, shouldRowReverseSmartSuggestion: false })
      }}
    />
  ))
}

/** What is urgent, category by category. */
function AlertLines({ categories, dashboard, event }: DashboardProps) {
  // `flatMap` joins the rows of the categories into one flat list, and a category without critical
  // suggestions adds nothing. Two critical suggestions under "Battery" give two rows, both
  // starting with "Battery:" and both opening that same category. The key joins category id and
  // title, so equal titles in different categories don't clash.
  return categories.flatMap(({ id: categoryId, title, suggestions = [] }) =>
    suggestions
      .filter(({ severity }) => severity === Severity.Critical)
      .map(({ strings }) => (
        <Way
          key={`${categoryId} ${strings.title}`}
          icon={dashboard?.warningIcon}
          goToIcon={dashboard?.goToCatIcon}
          text={`${title}: <b>${strings.title}</b>`}
          onPress={() => event('categorySelected', { categoryId, shouldRowReverseSmartSuggestion: false })}
        />
      )),
  )
}

interface WayProps {
  icon: IconDescriptor | undefined
  goToIcon: IconDescriptor | undefined
  /**
   * Rendered as markup, which is how `AlertLines` gets its bold part.
   */
  text: string
  onPress(): void
}

/**
 * The default arrow steps in when `goToIcon` is undefined, as when the summary brings no
 * `goToCatIcon`.
 */
function Way({ icon, goToIcon = { icon: 'chevron_right' }, text, onPress }: WayProps) {
  const { classes } = useStyles()
  return (
    <Line className={classes.line} onPress={onPress}>
      <Icon icon={icon} />
      <Markup className={classes.texts} html={text} />
      <Icon icon={goToIcon} />
    </Line>
  )
}

/**
 * `lines` names no border colour, so the rule takes the text colour, here the contrast colour set
 * on `dashboard`. `minWidth: 0` in `texts` lets the text column shrink beside the icon instead of
 * pushing it out.
 */
const useStyles = makeStyles({ name: 'DiagnosticsSummary' })(({ palette, shape, spacing }) => ({
  dashboard: {
    padding: spacing(2),
    borderRadius: shape.borderRadius,
    background: palette.primary.main,
    color: palette.primary.contrastText,
  },
  head: { display: 'flex', alignItems: 'start', gap: spacing(2), width: '100%', font: 'inherit', textAlign: 'start' },
  texts: { display: 'grid', gap: spacing(0.5), flex: 1, minWidth: 0, overflowWrap: 'anywhere' },
  small: { textTransform: 'uppercase', letterSpacing: '0.05em' },
  more: { display: 'flex', alignItems: 'center', gap: spacing(0.5), minHeight: 32, fontWeight: 600 },
  statusIcon: { flex: 'none', maxWidth: 40, maxHeight: 40, fontSize: 40 },
  lines: { margin: spacing(1, 0), borderTop: '1px solid' },
  line: { border: 0 },
}))
