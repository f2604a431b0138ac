/*
 * Shows a centred page while tests run, with a turning ring, a title, a line on the number of
 * tests, a bar of steps and the time left. All of it is worked out from the props on each render:
 * secondsLeft takes the time from the categories and timeText puts it into words. There is no
 * timer here, so the time moves on only when the view is rendered again.
 */
import { Typography } from '@mui/material'
import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'
import type { DiagnosticsTestsExecutionView } from '#contracts/diagnostics'
import { secondsLeft } from '../../diagnostics/results/seconds-left.ts'
import type { ViewProps } from '../../display/view-props.ts'
import { Icon } from '../../widgets/icons/icon.tsx'
import { Page } from '../../widgets/layout/page.tsx'
import { ProgressBar } from '../../widgets/layout/progress-bar.tsx'
import { clockTime } from '../../widgets/text/clock-time.ts'
import { Markup } from '../../widgets/text/markup.tsx'
import { useOwnWords } from '../../widgets/text/own-words.ts'

/** Says that tests are running, how many are done and how long the rest will take. */
export function MirelliteDiagnosticsTestsExecution(props: ViewProps<DiagnosticsTestsExecutionView>) {
  const { categories, strings, interactiveTestsStarted, progressBarStep, indicationIcons } = props
  const { classes } = useStyles()
  const words = useOwnWords()
  const seconds = secondsLeft(categories)
  // Only the key of the title is chosen here. The heading is a live region, so screen readers read
  // out the change once the interactive tests start.
  const title = interactiveTestsStarted ? 'interactive_test_execution_title' : 'automatic_test_execution_title'
  // The ring has the role of a progress bar but no value, which tells screen readers that its
  // progress is not known.
  return (
    <Page isCentred classes={{ root: classes.root, content: classes.content }}>
      <div role="progressbar" aria-label={words.loading} className={classes.ring} />
      <Typography component="h2" variant="h2" aria-live="polite" className={classes.title}>
        <Markup html={strings[title]} />
      </Typography>
      <Markup component="p" html={strings.running_tests_number_caption} className={classes.caption} />
      {progressBarStep && (
        <ProgressBar
          {...progressBarStep}
          classes={{
            container: classes.steps,
            line: classes.line,
            boldLine: classes.pastLine,
            circle: classes.step,
            currentCircle: classes.currentStep,
            pastCircle: classes.pastStep,
          }}
        />
      )}
      {/* The last test takes as long as it takes, as do those that somebody else runs, which are not listed. */}
      {seconds > 0 && (
        <Typography component="div" className={classes.time}>
          <Icon icon={indicationIcons?.time} classesIcon={classes.timeIcon} materialProps={{ fontSize: 'small' }} />
          <Markup html={timeText(seconds, strings)} />
        </Typography>
      )}
    </Page>
  )
}

function timeText(seconds: number, strings: DiagnosticsTestsExecutionView['input']['strings']): string {
  const { test_running_time_info_prefix: prefix = '', test_running_min_suffix, test_running_sec_suffix } = strings
  // Below a minute just the last two characters of the clock time are shown, so clockTime has to
  // end in two digits for the seconds: a time that ends in 45 gives 45 with the unit for seconds.
  // At exactly 60 the whole clock time is shown with the unit for minutes.
  const [time, unit = ''] =
    seconds < 60
      ? [clockTime(seconds).slice(-2), test_running_sec_suffix]
      : [clockTime(seconds), test_running_min_suffix]
  return `${prefix} ${time} ${unit}`
}

const turn = keyframes({ to: { transform: 'rotate(360deg)' } })

const useStyles = makeStyles({ name: 'DiagnosticsTestsExecution' })(({ palette, spacing }) => {
  const still = palette.grey[palette.mode === 'light' ? 300 : 700]
  const done = palette.primary.main
  // The base of lines and steps, spread first in each so that what follows wins. The round corners
  // of currentStep need !important, because the first-of-type and last-of-type rules of step
  // outweigh a plain class and would misshape the mark on the first or last step.
  const bar = { height: 9, border: 0, borderRadius: 0, background: still }
  return {
    root: {},
    content: {},
    ring: {
      width: 80,
      height: 80,
      border: `6px solid ${still}`,
      borderInlineStartColor: done,
      borderRadius: '50%',
      animation: `${turn} 1.1s linear infinite`,
    },
    title: { minHeight: '1.25em' },
    caption: { margin: 0, color: palette.text.secondary },
    steps: { maxWidth: 480 },
    line: { ...bar, flex: '1 1 0' },
    pastLine: { ...bar, background: done },
    step: {
      ...bar,
      flex: '1 1 0',
      '&:first-of-type': { borderRadius: '5px 0 0 5px' },
      '&:last-of-type': { borderRadius: '0 5px 5px 0' },
    },
    pastStep: { background: done },
    currentStep: { flex: '0 0 18px', height: 18, border: `3px solid ${done}`, borderRadius: '50% !important' },
    time: { display: 'flex', alignItems: 'center', gap: spacing(1), color: palette.text.secondary },
    timeIcon: { maxWidth: 20, maxHeight: 20 },
  }
})
