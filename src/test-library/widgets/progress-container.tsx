import type { CSSProperties } from 'react'
import { makeStyles } from 'tss-react/mui'

/** The seconds that are left, on a light plate at the bottom left of the test. The style moves, shows or hides it. */
export function ProgressContainer({ text, style }: { text: string | number; style?: CSSProperties }) {
  const { classes } = useStyles()
  return (
    <div role="timer" className={classes.progressContainer} style={style}>
      <div className={classes.progressContainerPaper}>{text}</div>
    </div>
  )
}

interface BadgeProps {
  text: string | number
  showTimer: boolean
  position?: 'top' | 'bottom'
}

/** The same as a round badge. Hidden, it keeps its place. */
export function ProgressContainerV2({ text, showTimer, position }: BadgeProps) {
  const { classes, cx } = useBadgeStyles()
  const visibility = showTimer ? classes.visible : classes.hidden
  return (
    <div
      role="timer"
      aria-hidden={!showTimer}
      className={cx(classes.progressContainer, position === 'top' && classes.topPosition, visibility)}
    >
      <div className={classes.progressContainerPaper}>{text}</div>
    </div>
  )
}

/** Both are known to themes by this name. */
const name = 'ProgressContainer'

const useStyles = makeStyles({ name })(({ palette, spacing, typography }) => ({
  progressContainer: { position: 'absolute', bottom: 24, left: 16, pointerEvents: 'none' },
  progressContainerPaper: {
    fontSize: typography.h4.fontSize,
    fontWeight: typography.fontWeightMedium,
    padding: spacing(0.5, 2),
    borderRadius: 16,
    color: palette.common.black,
    background: 'rgba(255, 255, 255, 0.7)',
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
