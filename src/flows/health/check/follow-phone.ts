import { HealthcheckViewPart, within } from '#shared'
import { followCategories } from './categories.ts'
import { createControlPanel } from './control-panel.ts'
import type { HealthCheck } from './healthcheck.ts'
import { createRecommendations } from './recommendations.ts'

/** How long the page of recommendations waits until it is known what the phone needs, in milliseconds. */
const patience = 3000

export type PhoneHealth = Awaited<ReturnType<typeof followPhone>>

/** Follows how the phone is until the check is over. Answers when there is something to show on the first page. */
export async function followPhone(check: HealthCheck) {
  const { historyViews, startView } = check.toolkit.input
  const categories = followCategories(check)
  const recommendations = createRecommendations(check)
  const controlPanel = await createControlPanel(check)
  const firstPage = historyViews?.at(-1)?.view ?? startView
  if (firstPage === HealthcheckViewPart.Recommendation) await within(patience, recommendations.judged)
  return {
    categories,
    recommendations,
    controlPanel,
    /** Resolves once every category was read. */
    isRead: categories.updated,
    /** What the page shows of it now. */
    describe: () => ({
      categories: categories.entries.map(category => ({ ...category })),
      recommendations: recommendations.entries(),
      controlPanel: controlPanel.entries(),
    }),
  }
}
