/*
 * Draws a severity as a small rounded label. The caller supplies the wording, and the severity
 * only picks the background, through the error, warning and success classes handed to
 * pickSeverityStyle.
 */
import { makeStyles } from 'tss-react/mui'
import type { Severity } from '#shared'
import { pickSeverityStyle } from '../../../widgets/icons/severity-style.ts'

/** Says in a word how something is. */
export function SeverityIndicator({ severity, severityText }: { severity: Severity; severityText: string }) {
  const { classes, cx } = useStyles()
  // An empty text, which categorySeverity gives when a caption is missing, draws nothing, not a
  // coloured blank.
  if (!severityText) return null
  return <span className={cx(classes.root, pickSeverityStyle(severity, classes))}>{severityText}</span>
}

const useStyles = makeStyles({ name: 'SeverityIndicator' })(({ palette, spacing, typography }) => ({
  root: {
    display: 'inline-block',
    minWidth: 60,
    padding: spacing(0.25, 1),
    borderRadius: 12,
    color: palette.background.paper,
    fontSize: typography.subtitle2.fontSize,
    fontWeight: 700,
    lineHeight: 1.5,
    textAlign: 'center',
  },
  error: { background: palette.severity.error.main },
  warning: { background: palette.severity.warning.main },
  success: { background: palette.severity.success.main },
}))
