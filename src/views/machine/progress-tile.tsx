/*
 * Draws the progress of one job on a device as a tile. ProgressTile makes the frame and colours
 * its top bar and dividers by the status of the whole job. Body fills the middle with a notice, a
 * summary or the list of steps, in that order of precedence, and StepMark ends each step with a
 * sign for its own status. The lookup tables and styles are constants further down the module,
 * which works because they are read at render, after the module has run. The close button sends
 * the close event.
 */
import { CircularProgress } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { ProgressTileView } from '#contracts/machine'
import { ProgressStepStatus, ProgressTileStatus } from '#shared'
import type { ViewProps } from '../display/view-props.ts'
import { CloseButton } from '../widgets/buttons/close-button.tsx'
import { MaterialIcon } from '../widgets/icons/material-icon.tsx'

type Props = ViewProps<ProgressTileView>

/** How far a device is, with a line for each step, or what came of it all. */
export function ProgressTile(props: Props) {
  const { status, title, subTitle, showCloseButton, tileBottomIcon, tileBottomLabel, event } = props
  const { classes, cx } = useStyles()
  // Undefined for a status that has no entry in tones. The bar then has no colour and the dividers
  // keep their neutral one.
  const tone = tones[status]
  // Builds a class name from the kind of line and the tone: a status of PendingAction has the tone
  // Warning, so a divider gets dividerWarning. The tone comes last in cx because the later class
  // wins over the plain divider's background.
  const line = (kind: 'statusBar' | 'divider') => cx(classes[kind], tone && classes[`${kind}${tone}`])
  return (
    <article className={classes.root}>
      <div className={line('statusBar')} />
      <header className={classes.header}>
        <h2 className={classes.title}>{title}</h2>
        {subTitle && <p className={classes.small}>{subTitle}</p>}
        {showCloseButton && <CloseButton className={classes.closeButton} onClick={() => event('close', {})} />}
      </header>
      <div className={line('divider')} />
      <div className={classes.body}>
        <Body {...props} />
      </div>
      <div className={line('divider')} />
      <footer className={cx(classes.footer, classes.footerContent, classes.small)}>
        {tileBottomIcon && <MaterialIcon icon={tileBottomIcon} className={classes.bottomIcon} />}
        {tileBottomLabel}
      </footer>
    </article>
  )
}

/**
 * Picks one of three contents. The order of the tests is the rule: a notice hides a summary, and
 * both hide the steps, even when all are given.
 */
function Body({ overlayNotification, summary, steps }: Props) {
  const { classes, cx } = useStyles()
  const { icon, title, subTitle } = overlayNotification ?? {}
  // An overlay object whose fields are all empty doesn't count as a notice, so the tile goes on to
  // the summary or steps. The role of status lets screen readers announce the notice when it comes
  // up.
  if (icon || title || subTitle) {
    return (
      <div className={classes.overlayNotification} role="status">
        {icon && <MaterialIcon icon={icon} className={classes.overlayNotificationIcon} />}
        <div className={classes.overlayNotificationContent}>
          <strong>{title}</strong>
          <p className={classes.small}>{subTitle}</p>
        </div>
      </div>
    )
  }
  // An entry without a type is text. For any other type the result is taken as the name of an
  // icon. The content serves as the key, so it must differ between entries.
  if (summary) {
    return (
      <dl className={classes.summary}>
        {summary.entries.map(({ content, type = 'text', result }) => (
          <div key={content} className={classes.summaryEntry}>
            <dt className={classes.summaryEntryContent}>{content}</dt>
            <dd className={classes.result}>{type === 'text' ? result : <MaterialIcon icon={result} />}</dd>
          </div>
        ))}
      </dl>
    )
  }
  // Without steps the list is simply empty. Titles are the keys, so two steps of one tile can't
  // have the same title.
  return (
    <ul className={classes.steps}>
      {steps?.map(({ icon, title, status }) => (
        <li key={title} className={cx(classes.step, status === ProgressStepStatus.Skipped && classes.skippedStep)}>
          <MaterialIcon icon={icon} className={classes.stepIcon} />
          <span className={classes.stepContent}>{title}</span>
          <StepMark status={status} />
        </li>
      ))}
    </ul>
  )
}

/**
 * The sign at the end of a step's line.
 */
function StepMark({ status }: { status: ProgressStepStatus }) {
  const { classes, cx } = useStyles()
  // Running is handled first because it has a spinner and no entry in marks. The size of 16
  // matches the icons of the other marks, so the signs line up.
  if (status === ProgressStepStatus.Running) return <CircularProgress size={16} color="inherit" aria-label="…" />
  const mark = marks[status]
  // A status without an entry gets no sign. Otherwise the pair gives the icon first, then the
  // class for its colour.
  return mark ? <MaterialIcon icon={mark[0]} className={cx(classes.stepStatus, classes[mark[1]])} /> : null
}

/**
 * Error is renamed so that it doesn't hide the global Error in this module.
 */
const { Success, Error: Failed, PendingAction, Running } = ProgressTileStatus
/**
 * Each tone is the ending of two class names below, one starting with statusBar and one with
 * divider. A new tone needs both.
 */
const tones: Partial<Record<ProgressTileStatus, 'Success' | 'Error' | 'Warning' | 'Running'>> = {
  [Success]: 'Success',
  [Failed]: 'Error',
  [PendingAction]: 'Warning',
  [Running]: 'Running',
}
/**
 * The second part of each pair is the name of a colour class in the styles below.
 */
const marks: Partial<Record<ProgressStepStatus, readonly [icon: string, colour: 'good' | 'bad' | 'open' | 'quiet']>> = {
  [ProgressStepStatus.Success]: ['check_circle', 'good'],
  [ProgressStepStatus.Error]: ['close', 'bad'],
  [ProgressStepStatus.PendingAction]: ['touch_app', 'open'],
  [ProgressStepStatus.Skipped]: ['skip_next', 'quiet'],
}

/**
 * The root is positioned so that the close button can sit in its corner. The header's right
 * padding leaves room for that button: with a spacing step of 8 pixels it is 40, which is the
 * button's 32 plus its offset of 8. The progress colour isn't part of MUI's own palette, so the
 * theme has to supply it.
 */
const useStyles = makeStyles({ name: 'ProgressTile' })(({ palette, shape, spacing }) => {
  // Shared by steps, summary entries, the footer and the notice. The notice sets its wider gap
  // after spreading this, or the gap here would win.
  const row = { display: 'flex', alignItems: 'center', gap: spacing(1) }
  const list = { display: 'grid', gap: spacing(1), margin: 0, padding: 0, listStyle: 'none' }
  return {
    root: {
      position: 'relative',
      minWidth: 256,
      overflow: 'hidden',
      borderRadius: shape.borderRadius,
      background: palette.background.paper,
    },
    statusBar: { height: 4 },
    statusBarSuccess: { background: palette.success.main },
    statusBarWarning: { background: palette.warning.main },
    statusBarError: { background: palette.error.main },
    statusBarRunning: { background: palette.progress.main },
    divider: { height: 2, background: palette.divider },
    dividerSuccess: { background: palette.success.main },
    dividerWarning: { background: palette.warning.main },
    dividerError: { background: palette.error.main },
    dividerRunning: { background: palette.progress.main },
    header: { minWidth: 256, padding: spacing(1.5, 5, 1.5, 2) },
    title: { margin: 0, fontSize: '1rem' },
    small: { margin: 0, color: palette.text.secondary, fontSize: '0.8125rem' },
    closeButton: { position: 'absolute', top: spacing(1), right: spacing(1), width: 32, height: 32, padding: 0 },
    body: { padding: spacing(2) },
    steps: list,
    step: row,
    stepIcon: { fontSize: 36 },
    stepContent: { flex: 1 },
    stepStatus: { width: 16, fontSize: 16 },
    /** Its words can still be read. */
    skippedStep: { color: palette.text.secondary, '& > :first-of-type, & > :last-of-type': { opacity: 0.3 } },
    good: { color: palette.success.main },
    bad: { color: palette.error.main },
    open: { color: palette.warning.main },
    quiet: { color: palette.text.secondary },
    summary: list,
    summaryEntry: row,
    summaryEntryContent: { flex: 1 },
    result: { margin: 0, fontWeight: 600 },
    overlayNotification: { ...row, gap: spacing(2) },
    overlayNotificationIcon: { color: palette.primary.main, fontSize: 48 },
    overlayNotificationContent: { flex: 1 },
    footer: { minHeight: 36, padding: spacing(1, 2) },
    footerContent: row,
    bottomIcon: { fontSize: 16 },
  }
})
