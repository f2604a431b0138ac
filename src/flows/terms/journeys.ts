/*
 * Loads the same terms flow on demand for `home` and `hooks`, and names its first view.
 */
import type { JourneyFamily } from '../flow-registry.ts'

const termsAndConditions = async () => (await import('./terms-and-conditions-flow.ts')).termsAndConditionsFlow

export const journeys: JourneyFamily = {
  home: { termsAndConditions },
  hooks: { termsAndConditions },
  firstViews: { termsAndConditions: 'TermsAndConditions' },
}
