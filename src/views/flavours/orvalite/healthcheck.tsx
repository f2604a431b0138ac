import type { HealthcheckView } from '#contracts/health'
import type { ViewProps } from '../../display/view-props.ts'
import { Healthcheck } from '../../health/healthcheck.tsx'

/** How the phone is, all on one page. What is cut short is marked by an arrow, not by words. */
export function OrvaliteHealthcheck({ strings, ...props }: ViewProps<HealthcheckView>) {
  return <Healthcheck {...props} strings={{ ...strings, show_more_text: undefined, show_less_text: undefined }} />
}
