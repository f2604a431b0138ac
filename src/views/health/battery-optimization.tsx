/*
 * Draws each category as a fold with a heading, an optional control of its own and a line for each
 * entry. Data flows down from the view through Category to Entry, while a single callback travels
 * with it and brings every use of a control back up as one 'action' event. Nothing here keeps
 * state: what a control shows comes from the props, and Fold is only told how to start.
 */
import { makeStyles } from 'tss-react/mui'
import type { BatteryOptimizationView, OptimizationCategory, OptimizationEntry } from '#contracts/health'
import type { ViewProps } from '../display/view-props.ts'
import { Action } from '../widgets/buttons/action.tsx'
import { Icon } from '../widgets/icons/icon.tsx'
import { pickSeverityStyle } from '../widgets/icons/severity-style.ts'
import { Fold } from '../widgets/layout/fold.tsx'
import { Page } from '../widgets/layout/page.tsx'
import { heardAlone } from '../widgets/text/heard-alone.ts'
import { Markup } from '../widgets/text/markup.tsx'

type OnAction = (id: string, value: string) => void

/** What drains the battery, by category, with a switch for each. */
export function BatteryOptimization({ categories, strings, cured, event }: ViewProps<BatteryOptimizationView>) {
  const { classes } = useStyles()
  // Category controls and entry controls share this callback, so the id is all that tells the
  // receiver which one was used. Ids must therefore differ across the whole view, not just within
  // a category.
  const act: OnAction = (id, value) => event('action', { id, value })
  // The status region is rendered even when there is nothing in `cured`. Screen readers announce
  // changes inside a live region that already exists, and may miss one that appears together with
  // its text.
  return (
    <Page title={strings.title}>
      <div className={classes.categories}>
        {categories.map((category, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a category is its place
          <Category key={index} category={category} onAction={act} />
        ))}
      </div>
      <div role="status" className={classes.cured}>
        <Markup html={cured} />
      </div>
    </Page>
  )
}

function Category({ category, onAction }: { category: OptimizationCategory; onAction: OnAction }) {
  const { classes } = useStyles()
  const { title, description, activeComment, defaultCollapsed, action, entries } = category
  const heading = (
    <div className={classes.heading}>
      <div className={classes.title}>
        <Markup component="h3" variant="h5" html={title} />
        <Markup variant="body2" className={classes.comment} html={activeComment} />
      </div>
      <Markup component="p" variant="subtitle2" className={classes.description} html={description} />
    </div>
  )
  // A category without defaultCollapsed starts open, because the flag is negated. The props after
  // the action's spread win over fields of the same name in the action. An empty entry list gives
  // Fold `false` for a child, where an empty array would still be truthy. Entries are keyed by the
  // id of their control, and by place only if they have none.
  return (
    <Fold
      title={heading}
      startsOpen={!defaultCollapsed}
      classes={{ header: classes.header }}
      end={action && <Action {...action} label={title} className={classes.action} onAction={onAction} />}
    >
      {entries.length > 0 &&
        entries.map((entry, index) => <Entry key={entry.action?.id ?? index} entry={entry} onAction={onAction} />)}
    </Fold>
  )
}

function Entry({ entry, onAction }: { entry: OptimizationEntry; onAction: OnAction }) {
  const { classes, cx } = useStyles()
  const { icon, caption, description, severity, action } = entry
  // pickSeverityStyle gets the whole set of classes and picks by severity. That is how error,
  // warning and success are reached, though no line here names them.
  return (
    <div className={classes.entry}>
      <div className={classes.line}>
        <span className={cx(classes.icon, pickSeverityStyle(severity, classes))}>
          <Icon icon={icon} />
        </span>
        <Markup className={classes.caption} variant="body2" html={caption} />
        {action && <Action {...action} label={caption} className={classes.control} onAction={onAction} />}
      </div>
      <Markup component="p" variant="body2" className={classes.advice} html={description} />
    </div>
  )
}

/**
 * The doubled && raises specificity above that of a single class, and min-content stops children
 * from shrinking below their longest word, so they wrap instead. '& + &' draws a divider between
 * neighbouring entries and none above the first. A caption asks for 5em and grows from there; the
 * auto margin keeps the control at the far end, even on a line of its own.
 */
const useStyles = makeStyles({ name: 'BatteryOptimization' })(({ palette, spacing }) => ({
  cured: heardAlone,
  categories: { display: 'grid', gap: spacing(2), marginTop: spacing(2) },
  /** With large text, its button moves below the title. */
  header: { flexWrap: 'wrap', '&& > *': { minWidth: 'min-content' } },
  heading: { display: 'grid', gap: spacing(0.5), minWidth: 0 },
  title: { display: 'flex', alignItems: 'center', gap: spacing(1) },
  comment: { color: palette.text.secondary },
  description: { color: palette.text.secondary },
  action: { flex: 'none', marginInline: `auto ${spacing(1)}` },
  entry: { paddingBlock: spacing(1), '& + &': { borderTop: `1px solid ${palette.divider}` } },
  /** With large text, a list to choose from moves below what it is about. */
  line: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: spacing(0, 1.5), minHeight: 44 },
  icon: { display: 'flex' },
  error: { color: palette.error.main },
  warning: { color: palette.warning.main },
  success: { color: palette.success.main },
  caption: { flex: '1 1 5em', minWidth: 0 },
  control: { marginInlineStart: 'auto' },
  advice: { color: palette.text.secondary, fontStyle: 'italic' },
}))
