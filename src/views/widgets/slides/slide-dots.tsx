import { makeStyles } from 'tss-react/mui'

interface SlideDotsProps {
  count: number
  current: number
  onSelect(place: number): void
  /** Leaves the dots to eyes and fingers, where other buttons do the same. */
  isHidden?: boolean
  classes?: { dot?: string; currentDot?: string }
}

/** A dot for each slide, to see how many there are and to go straight to one. */
export function SlideDots({ count, current, onSelect, isHidden, classes: given }: SlideDotsProps) {
  const { classes, cx } = useStyles(undefined, { props: { classes: given } })
  return (
    <div className={classes.dots} aria-hidden={isHidden}>
      {Array.from({ length: count }, (_, place) => (
        <button
          // biome-ignore lint/suspicious/noArrayIndexKey: a dot is its place
          key={place}
          type="button"
          tabIndex={isHidden ? -1 : undefined}
          className={cx(classes.dot, place === current && classes.currentDot)}
          aria-label={`${place + 1} / ${count}`}
          aria-current={place === current}
          onClick={() => onSelect(place)}
        />
      ))}
    </div>
  )
}

const useStyles = makeStyles()(({ palette, spacing, transitions }) => ({
  dots: { display: 'flex', justifyContent: 'center' },
  /** The dot itself is small, the area that can be pressed is not. */
  dot: {
    padding: spacing(2, 0.75),
    border: 0,
    background: 'none',
    cursor: 'pointer',
    '&::before': {
      content: "''",
      display: 'block',
      width: 8,
      height: 8,
      borderRadius: 6,
      background: palette.primary.main,
      opacity: 0.25,
      transition: transitions.create(['width', 'opacity']),
    },
  },
  currentDot: { '&::before': { width: 24, opacity: 1 } },
}))
