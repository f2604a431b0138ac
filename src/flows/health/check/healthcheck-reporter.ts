import { SessionType, type TimelineSeverityLevel } from '#shared'
import { defineReporter, record } from '../../toolkit/index.ts'

interface ReportedRecommendation {
  id: string
  severity: TimelineSeverityLevel
  value: unknown
  categoryId: string | undefined
}

/** Writes what a health check finds, and what the customer does about it. */
export const createHealthcheckReporter = defineReporter(['healthcheckSessionGuid', SessionType.Healthcheck], {
  /** Written at the end, too. */
  healthcheckStart: record('healthcheck_start', (snapshot: object) => snapshot),
  healthcheckRecommendations: record('healthcheck_recommendations', (recommendations: ReportedRecommendation[]) => ({
    recommendations,
  })),
  healthcheckAction: record('healthcheck_action', (source: 'recommendations' | 'controlPanel', actionId: string) => ({
    source,
    actionId,
  })),
  /** Done is what the phone calls for no more. */
  healthcheckActionEnd: record('healthcheck_action_end', (actionId: string, outcome: 'done' | 'nothing') => ({
    actionId,
    outcome,
  })),
  healthcheckRecommendationAction: record('recommendations_action', (category: string, action: string) => ({
    category,
    action,
  })),
  healthcheckEnd: record('healthcheck_end', (actionId?: string, source?: string) => ({ actionId, source })),
})

export type HealthcheckReporter = ReturnType<typeof createHealthcheckReporter>
