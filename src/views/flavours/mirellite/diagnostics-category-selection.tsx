/*
 * Shows the shared category selection with a small badge for each type, a start button and the
 * estimated time below it. Both exported views wrap TimedSelection and differ only in where the
 * time's icon comes from. TimedSelection keeps that icon to itself and passes the other props on
 * to CategorySelection, which calls back with the current selection, its seconds and the function
 * that starts the tests.
 */
import { Button, Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import type { IconDescriptor } from '#contracts'
import type { DiagnosticsCategorySelectionView } from '#contracts/diagnostics'
import { CategorySelection } from '../../diagnostics/selection/category-selection.tsx'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { clockTime } from '../../widgets/text/clock-time.ts'

export function MirelliteDiagnosticsCategorySelection(props: ViewProps<DiagnosticsCategorySelectionView>) {
  return <TimedSelection {...props} timeIcon={{ icon: 'access_time' }} />
}

/** The same with the icon that configuration gives the time. */
export function OstreviteDiagnosticsCategorySelection(props: ViewProps<DiagnosticsCategorySelectionView>) {
  return <TimedSelection {...props} timeIcon={props.icons?.accessItem} />
}

interface TimedSelectionProps extends ViewProps<DiagnosticsCategorySelectionView> {
  /**
   * Not optional, though it may be undefined: a wrapper that forgets it fails to compile.
   */
  timeIcon: IconDescriptor | undefined
}

/** The customer chooses what to test, and sees below the button that starts it how long that takes. */
function TimedSelection({ timeIcon, ...props }: TimedSelectionProps) {
  const { classes } = useStyles()
  const { start_test, test_estimated_time_caption, tests_estimation_min_suffix } = props.strings
  // The props are spread first, so the badge and actions given here win over any of the same name.
  // A badge falls back to testDefaultIcon only when typeIcon is null or undefined.
  return (
    <CategorySelection
      {...props}
      badge={({ typeIcon, testDefaultIcon }) => (
        <Icon icon={typeIcon ?? testDefaultIcon} classesIcon={classes.badge} materialProps={{ fontSize: 'small' }} />
      )}
      actions={({ selected, seconds }, start) => (
        <>
          <Button variant="contained" disabled={selected.length === 0} onClick={start}>
            {start_test}
          </Button>
          <Typography component="div" variant="body2" className={classes.time}>
            <Icon icon={timeIcon} classesIcon={classes.badge} materialProps={{ fontSize: 'small' }} />
            <span>
              {test_estimated_time_caption}{' '}
              <b>
                {clockTime(seconds)} {tests_estimation_min_suffix}
              </b>
            </span>
          </Typography>
        </>
      )}
    />
  )
}

const useStyles = makeStyles({ name: 'DiagnosticsCategorySelection' })(({ palette, spacing }) => ({
  badge: { maxWidth: 20, maxHeight: 20 },
  time: {
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(0.75),
    color: palette.text.secondary,
  },
}))
