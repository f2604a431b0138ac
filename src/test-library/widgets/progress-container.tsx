import { SvgIcon } from '@mui/material'
import type { CSSProperties } from 'react'
import { makeStyles } from 'tss-react/mui'
import { stripRoom } from './test-snackbar.tsx'

interface PlateProps {
  seconds: number
  /** Whether the test offers below it, in a strip, to be skipped. */
  aboveOffer?: boolean
  style?: CSSProperties
}

/** The time that is left, on a light plate at the bottom left of the test. The style moves, shows or hides it. */
export function ProgressContainer({ seconds, aboveOffer = false, style }: PlateProps) {
  const { classes } = useStyles()
  return (
    <div
      role="timer"
      className={classes.progressContainer}
      style={{ ...(aboveOffer && { bottom: stripRoom }), ...style }}
    >
      <div className={classes.progressContainerPaper}>
        <SvgIcon fontSize="inherit">
          <path d="M15 1H9v2h6zm-4 13h2V8h-2zm8-6.6 1.4-1.4L19 4.6 17.6 6A9 9 0 1 0 19 7.4M12 20a7 7 0 1 1 0-14 7 7 0 0 1 0 14" />
        </SvgIcon>
        {inWords(seconds)}
      </div>
    </div>
  )
}

/** Begun seconds count in full. */
const wholeOf = (seconds: number) => Math.max(Math.ceil(seconds), 0)

/** "39 sec", in the language of the page. */
function inWords(seconds: number): string {
  const language = document.documentElement.lang || 'en'
  return wholeOf(seconds).toLocaleString(language, { style: 'unit', unit: 'second', unitDisplay: 'short' })
}

interface BadgeProps {
  seconds: number
  showTimer: boolean
  position?: 'top' | 'bottom'
}

/** The same as a number in a round badge. Hidden, it keeps its place. */
export function ProgressContainerV2({ seconds, showTimer, position }: BadgeProps) {
  const { classes, cx } = useBadgeStyles()
  const visibility = showTimer ? classes.visible : classes.hidden
  return (
    <div
      role="timer"
      aria-label={inWords(seconds)}
      aria-hidden={!showTimer}
      className={cx(classes.progressContainer, position === 'top' && classes.topPosition, visibility)}
    >
      <div className={classes.progressContainerPaper}>{wholeOf(seconds)}</div>
    </div>
  )
}

/** Both are known to themes by this name. */
const name = 'ProgressContainer'

const useStyles = makeStyles({ name })(({ palette, spacing, typography }) => ({
  progressContainer: { position: 'absolute', bottom: 24, left: 16, pointerEvents: 'none' },
  progressContainerPaper: {
    display: 'flex',
    alignItems: 'center',
    gap: spacing(0.5),
    fontSize: typography.h4.fontSize,
    fontWeight: typography.fontWeightMedium,
    padding: spacing(0.5, 2),
    borderRadius: 16,
    color: palette.common.black,
    /** Large text on the page may reach below it. */
    background: 'rgba(255, 255, 255, 0.95)',
    fontVariantNumeric: 'tabular-nums',
  },
}))

const useBadgeStyles = makeStyles({ name })({
  progressContainer: {
    position: 'absolute',
    bottom: 22,
    left: 23,
    display: 'grid',
    placeContent: 'center',
    boxSizing: 'border-box',
    width: 64,
    height: 64,
    border: '6px solid #fff',
    borderRadius: '50%',
    color: '#352FB0',
    background: '#C6C5E9',
    boxShadow: '0px 2px 4px 2px rgba(146,137,200,0.3)',
    pointerEvents: 'none',
  },
  progressContainerPaper: { fontSize: 30, fontWeight: 500, fontVariantNumeric: 'tabular-nums' },
  topPosition: { top: 22, bottom: 'auto' },
  visible: { opacity: 1 },
  hidden: { opacity: 0 },
})
