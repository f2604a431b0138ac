import { Typography } from '@mui/material'
import { keyframes } from 'tss-react'
import { makeStyles } from 'tss-react/mui'
import type { PreloaderView } from '#contracts/prompts'
import type { ViewProps } from '../display/view-props.ts'
import { appear } from '../widgets/layout/appear.ts'
import { useArrival } from '../widgets/layout/use-arrival.ts'
import { useOwnWords } from '../widgets/text/own-words.ts'

/** Shows that a flow is at work and, where it says so, how long that still takes at most. */
export function Preloader({ information, timeout, fullColor, fillBackground }: ViewProps<PreloaderView>) {
  const { classes, cx } = useStyles()
  const words = useOwnWords()
  return (
    <div
      ref={useArrival()}
      className={cx(classes.container, (fillBackground || fullColor) && classes.filled)}
      aria-busy
    >
      <div className={classes.childContainer}>
        <div role="progressbar" aria-label={information || words.loading}>
          <span className={classes.circularProgress} />
          <span className={classes.overrideProgressSpan} />
        </div>
        {information && <Typography role="status">{information}</Typography>}
        {timeout && (
          <Typography role="timer" className={classes.timeLeft}>
            {timeout.minutes}:{String(timeout.seconds).padStart(2, '0')}
          </Typography>
        )}
      </div>
    </div>
  )
}

const turn = keyframes({ to: { transform: 'rotate(1turn)' } })

const useStyles = makeStyles({ name: 'CustomPreloader' })(({ palette, spacing }) => ({
  container: {
    position: 'absolute',
    inset: 0,
    background: 'inherit',
    overflowY: 'auto',
    overscrollBehavior: 'contain',
    scrollbarWidth: 'none',
  },
  filled: { background: palette.background.default },
  /**
   * Half a pixel too high, so that the container can always scroll and keeps the gesture to itself. What takes but a
   * moment shows nothing.
   */
  childContainer: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: spacing(3),
    width: '100%',
    height: 'calc(100% + 0.5px)',
    padding: spacing(3),
    textAlign: 'center',
    animation: `${appear} 200ms 200ms both`,
  },
  circularProgress: {
    display: 'block',
    width: 40,
    height: 40,
    border: '4px solid',
    borderBottomColor: 'transparent',
    borderRadius: '50%',
    color: palette.primary.main,
    animation: `${turn} 1.2s linear infinite`,
    '@media (prefers-reduced-motion: reduce)': { animationDuration: '6s' },
  },
  /** A theme shows this one and hides the other to draw a spinner of its own. */
  overrideProgressSpan: { display: 'none', position: 'relative', width: 48, height: 48, color: palette.primary.main },
  timeLeft: { color: palette.text.secondary, fontVariantNumeric: 'tabular-nums' },
}))
