import { Typography } from '@mui/material'
import { makeStyles } from 'tss-react/mui'

interface ReadOutPart {
  heading?: string
  /** What was measured, by its label. */
  lines: [label: string, value: unknown][]
  isSmall?: boolean
}

/** What a test measures, as it is. */
export function ReadOut({ parts }: { parts: ReadOutPart[] }) {
  const { classes } = useStyles()
  return (
    <div className={classes.plate}>
      {parts.map(({ heading, lines, isSmall = false }) => (
        <div key={`${heading} ${lines[0]?.[0]}`}>
          {heading && <Typography variant="h4">{heading}</Typography>}
          {lines.map(([label, value]) => (
            <Typography key={label} variant={isSmall ? 'body2' : 'h3'} component="p" className={classes.line}>
              <span>{label}</span> <span>{String(value)}</span>
            </Typography>
          ))}
        </div>
      ))}
    </div>
  )
}

const useStyles = makeStyles()(({ palette, shadows, spacing }) => ({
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
  line: {
    display: 'flex',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    columnGap: spacing(2),
    overflowWrap: 'anywhere',
  },
}))
