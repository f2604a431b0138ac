import { Severity } from '#shared'

/** Picks the member of a record, such as a class name, that suits how grave a recommendation is. */
export function pickSeverityStyle<T>(
  severity: Severity | undefined,
  styles: Record<'error' | 'warning' | 'success', T>,
): T | '' {
  if (severity === Severity.Critical || severity === Severity.Blocker) return styles.error
  if (severity === Severity.Major) return styles.warning
  return severity === Severity.Minor ? styles.success : ''
}
