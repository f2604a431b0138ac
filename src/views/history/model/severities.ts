import type { Palette } from '@mui/material'
import { TimelineSeverityLevel as Level, Severity } from '#shared'

/** How grave something is: lower is worse. Sessions write it as a text, configurations as a number. */
export const reportSeverityRank: Partial<Record<string | number, number>> = {
  [Level.Blocker]: 0,
  [Level.Critical]: 1,
  [Level.Major]: 2,
  [Level.Minor]: 3,
  [Level.None]: 4,
  [Severity.Blocker]: 0,
  [Severity.Critical]: 1,
  [Severity.Major]: 2,
  [Severity.Minor]: 3,
}

export type AnySeverity = string | number | null | undefined

/** The worst severity as the item has it, the earlier one of equals. */
export function getWorstSeverity(items: { severity?: AnySeverity }[]): AnySeverity {
  const rankOf = (severity: AnySeverity) => reportSeverityRank[severity ?? ''] ?? Number.POSITIVE_INFINITY
  return items.reduce<AnySeverity>(
    (worst, { severity }) => (rankOf(severity) < rankOf(worst) ? severity : worst),
    Level.None,
  )
}

export function reportSeverityColor({ error, warning, success }: Palette, severity: AnySeverity): string {
  if (severity === Level.Blocker || severity === Level.Critical) return error.main
  return severity === Level.Minor || severity === Level.None ? success.main : warning.main
}
