/*
 * Draws a ring whose coloured arc shrinks with the share of time left, around the number itself.
 * It has no clock of its own: the parent passes each new `timeLeft`, and a CSS transition of one
 * second glides the arc to its new length.
 */
import { makeStyles } from 'tss-react/mui'

interface TimerProps {
  initialTime: number
  timeLeft: number
  /** In pixels. */
  size: number
}

const radius = 45
/**
 * One dash is as long as the whole ring, about 282.7, and the offset hides a part of it. With 15
 * of 60 left the share is 0.25 and the offset about 212, which leaves a quarter.
 */
const circumference = 2 * Math.PI * radius

/** A ring that empties as the time runs out. */
export function Timer({ initialTime, timeLeft, size }: TimerProps) {
  const { classes } = useStyles()
  // Held between 0 and 1, since a count may go on below 0: -3 of 30 gives 0, an empty ring. The
  // number in the middle is not held and would read -3.
  const share = Math.min(Math.max(timeLeft / initialTime, 0), 1)
  const circle = { cx: 50, cy: 50, r: radius, strokeWidth: 10, fill: 'none' }
  return (
    <div role="timer" className={classes.timerContainer} style={{ width: size, height: size }}>
      <svg className={classes.svg} viewBox="0 0 100 100" aria-hidden="true">
        <circle {...circle} className={classes.circleBackground} />
        <circle
          {...circle}
          className={classes.circleForeground}
          transform="rotate(-90 50 50)"
          strokeDasharray={circumference}
          strokeDashoffset={circumference * (1 - share)}
        />
      </svg>
      <span className={classes.timeLeft}>{timeLeft}</span>
    </div>
  )
}

const useStyles = makeStyles({ name: 'Timer' })(({ palette }) => ({
  timerContainer: { position: 'relative', flexShrink: 0, display: 'grid', placeContent: 'center' },
  svg: { position: 'absolute', inset: 0 },
  circleBackground: { stroke: '#e0e0e0' },
  circleForeground: { stroke: palette.primary.main, transition: 'stroke-dashoffset 1s linear' },
  timeLeft: { fontSize: 24, fontVariantNumeric: 'tabular-nums' },
}))
