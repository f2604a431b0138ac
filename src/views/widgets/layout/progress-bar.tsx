import { Fragment } from 'react'
import { makeStyles } from 'tss-react/mui'
import { useOwnWords } from '../text/own-words.ts'

interface ProgressBarProps {
  /** How many steps are done. */
  current: number
  total: number
  /** The view's own class names, by rule name. */
  classes?: Partial<Record<'container' | 'line' | 'boldLine' | 'circle' | 'currentCircle' | 'pastCircle', string>>
}

/** A point for each step, joined by a line: what is done, the step at work and what is still to come. */
export function ProgressBar({ current, total, classes: given }: ProgressBarProps) {
  const { classes, cx } = useStyles(undefined, { props: { classes: given } })
  const range = { 'aria-valuenow': current, 'aria-valuemin': 0, 'aria-valuemax': total }
  return (
    <div role="progressbar" {...range} aria-label={useOwnWords().progress} className={classes.container}>
      {Array.from({ length: total }, (_, step) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a step is its place
        <Fragment key={step}>
          {step > 0 && <span className={cx(classes.line, step <= current && classes.boldLine)} />}
          <span
            className={cx(
              classes.circle,
              step < current && classes.pastCircle,
              step === current && classes.currentCircle,
            )}
          />
        </Fragment>
      ))}
    </div>
  )
}

const useStyles = makeStyles({ name: 'ProgressBar' })(({ palette }) => {
  const done = palette.mode === 'light' ? palette.primary.dark : palette.primary.light
  return {
    container: { display: 'flex', alignItems: 'center', justifyContent: 'center', width: '100%' },
    /** Many steps share the width that there is. */
    line: { flex: '0 1 42px', height: 2, background: palette.grey[400] },
    boldLine: { height: 4, background: done },
    circle: {
      flex: '0 1 8px',
      boxSizing: 'border-box',
      height: 8,
      border: `1px solid ${palette.grey[400]}`,
      borderRadius: '50%',
    },
    currentCircle: { flex: '0 0 11px', height: 11, border: `3px solid ${done}` },
    pastCircle: { borderColor: done, background: done },
  }
})
