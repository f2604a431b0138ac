/*
 * Picks one of three configured captions by severity, with the critical one for whatever is
 * neither major nor minor.
 */
import type { DiagnosticsSmartSuggestionsView } from '#contracts/diagnostics'
import { Severity } from '#shared'

/** How urgent a suggestion is, in a word. */
export function severityCaption(
  severity: Severity,
  strings: DiagnosticsSmartSuggestionsView['input']['strings'],
): string {
  if (severity === Severity.Major) return strings.severity_warning
  return severity === Severity.Minor ? strings.severity_info : strings.severity_critical
}
