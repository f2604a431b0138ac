import type { HealthCategory, HealthcheckCaptions } from '#contracts/health'
import { Severity } from '#shared'

interface CategorySeverity {
  severity: Severity
  severityText: string
}

/** From the gravest to the mildest. */
const order = [Severity.Blocker, Severity.Critical, Severity.Major, Severity.Minor]

/** How a category is: as its worst value. Nothing as long as there is no value to tell it by. */
export function categorySeverity(
  { isUpdated, panels }: Pick<HealthCategory, 'isUpdated' | 'panels'>,
  strings: HealthcheckCaptions,
): CategorySeverity | undefined {
  const values = panels.flatMap(({ charts = [], valueList = [] }) => [
    ...charts.map(({ options }) => options.severity),
    ...valueList.map(({ severity }) => severity),
  ])
  if (!isUpdated || values.length === 0) return undefined
  const severity = order.find(each => values.includes(each)) ?? Severity.Minor
  const text = {
    [Severity.Blocker]: strings.severity_error_caption,
    [Severity.Critical]: strings.severity_error_caption,
    [Severity.Major]: strings.severity_warning_caption,
    [Severity.Minor]: strings.severity_success_caption,
  }
  return { severity, severityText: text[severity] ?? '' }
}
