/*
 * Draws two marks for how grave something is: a coloured ring around any content with a small
 * badge at its corner, and a coloured disc followed by a text. Both take colour and glyph from the
 * same two helpers, so one severity looks the same in either form.
 */
import { useTheme } from '@mui/material'
import type { ReactNode } from 'react'
import { makeStyles } from 'tss-react/mui'
import { TimelineSeverityLevel } from '#shared'
import { MaterialIcon } from '../../widgets/icons/material-icon.tsx'
import { reportSeverityColor } from '../model/severities.ts'

interface SeverityProps {
  /** In pixels. */
  size: number
  severity?: string | null | undefined
  children?: ReactNode
}

/** A ring around an icon, with a badge that says how grave it is. */
export function SeverityBorder({ size, severity, children }: SeverityProps) {
  const { classes } = useBorderStyles()
  const colour = useSeverityColour(severity)
  return (
    <span className={classes.holder} style={{ width: size, height: size, borderColor: colour }}>
      {children}
      <span className={classes.badge} style={{ background: colour }}>
        <MaterialIcon icon={glyphOf(severity)} fontSize="inherit" />
      </span>
    </span>
  )
}

/** How grave something is, with the word for it. */
export function TimelineSeverity({ size, severity, children }: SeverityProps) {
  const { classes } = useSeverityStyles()
  // The glyph is scaled with the disc: a size of 20 gives a font size of 14.
  const style = { width: size, height: size, fontSize: size * 0.7, background: useSeverityColour(severity) }
  return (
    <span className={classes.root}>
      <span className={classes.circle} style={style}>
        <MaterialIcon icon={glyphOf(severity)} fontSize="inherit" />
      </span>
      {children}
    </span>
  )
}

function useSeverityColour(severity: string | null | undefined): string {
  // A missing severity is coloured as None, in line with the tick that glyphOf gives it.
  return reportSeverityColor(useTheme().palette, severity ?? TimelineSeverityLevel.None)
}

/**
 * Whatever isn't missing, None or Minor gets the exclamation mark, and so does a text that the
 * enum doesn't know.
 */
function glyphOf(severity: string | null | undefined): string {
  const { Minor, None } = TimelineSeverityLevel
  // As their colour says.
  const isFine = !severity || severity === None || severity === Minor
  return isFine ? 'done' : 'priority_high'
}

/**
 * The size is that of the inside, as content-box leaves the border out: 40 gives a ring 48 pixels
 * across. The badge's offsets count from inside the border, so of its 8 pixels 4 cover the border
 * and 4 stand out beyond it.
 */
const useBorderStyles = makeStyles({ name: 'SeverityBorder' })(({ palette }) => ({
  holder: {
    position: 'relative',
    display: 'inline-grid',
    placeContent: 'center',
    boxSizing: 'content-box',
    border: '4px solid',
    borderRadius: '50%',
  },
  badge: {
    position: 'absolute',
    insetBlockEnd: -8,
    insetInlineEnd: -8,
    display: 'grid',
    placeContent: 'center',
    width: 20,
    height: 20,
    borderRadius: '50%',
    color: palette.background.paper,
    fontSize: 14,
  },
}))

const useSeverityStyles = makeStyles({ name: 'TimelineSeverity' })(({ palette, spacing }) => ({
  root: { display: 'inline-flex', alignItems: 'center', gap: spacing(0.75) },
  circle: {
    display: 'grid',
    placeContent: 'center',
    flex: 'none',
    borderRadius: '50%',
    color: palette.background.paper,
  },
}))
