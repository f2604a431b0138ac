import { makeStyles } from 'tss-react/mui'

interface CircularTimerProps {
  /** Both in seconds. */
  timeLeft: number
  initialTime: number
  /** In pixels. */
  size: number
}

const length = 2 * Math.PI * 45

/** How much of the time is left: as a number, and as the part of a ring that it is. */
export function CircularTimer({ timeLeft, initialTime, size }: CircularTimerProps) {
  const { classes } = useStyles()
  const left = initialTime > 0 ? timeLeft / initialTime : 1
  const ring = { cx: 50, cy: 50, r: 45, fill: 'none', strokeWidth: 10 }
  return (
    <div className={classes.root} style={{ width: size, height: size }}>
      <svg viewBox="0 0 100 100" aria-hidden="true">
        <circle {...ring} stroke="#e0e0e0" />
        <circle
          {...ring}
          className={classes.left}
          strokeDasharray={length}
          strokeDashoffset={length * (1 - left)}
          transform="rotate(-90 50 50)"
        />
      </svg>
      <span className={classes.number}>{timeLeft}</span>
    </div>
  )
}

const useStyles = makeStyles({ name: 'CircularTimer' })(({ palette }) => ({
  root: { position: 'relative' },
  left: { stroke: palette.primary.main },
  number: { position: 'absolute', inset: 0, display: 'grid', placeItems: 'center', fontSize: 24, fontWeight: 700 },
}))
