import type { HealthcheckPage, HealthcheckView } from '#contracts/health'
import type { ViewProps } from '../../../display/view-props.ts'

/** What each page of the health check is given. */
export interface HealthPageProps
  extends Pick<ViewProps<HealthcheckView>, 'categories' | 'strings' | 'icons' | 'event'> {
  navigationOptions: NonNullable<HealthcheckView['input']['navigationOptions']>
  recommendations: NonNullable<HealthcheckView['input']['recommendations']>
  /** The near-twin's pages lead to the recommendations of all categories, and offer less beside them. */
  isOstrevite: boolean
  /** Opens a page over this one. */
  renderView(page: HealthcheckPage): void
  /** Leaves the health check by one of the options. */
  leave(optionId: string): void
}
