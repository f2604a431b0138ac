import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'
import { Markup } from '#views/widgets'

interface ReadOutPart {
  heading?: string
  /** What was measured, by its label. */
  lines: [label: string, value: unknown][]
  isSmall?: boolean
}

interface ReadOutProps {
  /** What the customer is to do now. */
  instruction?: string | undefined
  /** How often it has been done, of how often it has to be. */
  progress?: { done: number; needed: number }
  parts: ReadOutPart[]
}

/** What to do, and what the test measures meanwhile, as it is. */
export function ReadOut({ instruction, progress, parts }: ReadOutProps) {
  const { classes, cx } = useStyles()
  return (
    <div className={classes.plate}>
      <Markup component="h1" variant="h2" aria-live="polite" className={classes.instruction} html={instruction} />
      {progress && (
        <div className={classes.progress} aria-hidden>
          {Array.from({ length: progress.needed }, (_, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: each has its place
            <span key={place} className={cx(classes.step, place < progress.done && classes.done)}>
              {place + 1}
            </span>
          ))}
        </div>
      )}
      {parts.map(({ heading, lines, isSmall = false }) => (
        <div key={`${heading} ${lines[0]?.[0]}`}>
          {heading && <Typography variant="h4">{heading}</Typography>}
          {lines.map(([label, value]) => (
            <Typography key={label} variant={isSmall ? 'body2' : 'h4'} component="p" className={classes.line}>
              <span>{label}</span> <span>{String(value)}</span>
            </Typography>
          ))}
        </div>
      ))}
    </div>
  )
}

const useStyles = makeStyles()(({ palette, shadows, spacing, typography }) => ({
  /** Keeps the words readable on whatever colour the page has. */
  plate: {
    display: 'grid',
    gap: spacing(2),
    boxSizing: 'border-box',
    width: `calc(100% - ${spacing(4)})`,
    maxWidth: 480,
    margin: spacing(10, 'auto', 12),
    padding: spacing(3),
    borderRadius: 16,
    color: palette.text.primary,
    background: palette.background.paper,
    boxShadow: shadows[3],
    fontVariantNumeric: 'tabular-nums',
  },
  instruction: { margin: 0, textAlign: 'center' },
  progress: { display: 'flex', flexWrap: 'wrap', justifyContent: 'center', gap: spacing(2), paddingBottom: spacing(1) },
  step: {
    display: 'grid',
    placeContent: 'center',
    boxSizing: 'border-box',
    width: 40,
    height: 40,
    border: `3px solid ${palette.divider}`,
    borderRadius: '50%',
    fontWeight: typography.fontWeightMedium,
    color: palette.text.secondary,
  },
  done: { border: 0, color: palette.success.contrastText, background: palette.success.main },
  line: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: spacing(2),
    overflowWrap: 'anywhere',
  },
}))
