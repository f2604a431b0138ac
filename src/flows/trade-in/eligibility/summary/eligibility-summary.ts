import type { Device } from '#device'
import { type ActionType, EligibilityResult, EligibilitySummaryExit, isRecord } from '#shared'
import type { JourneyToolkit } from '../../../journey.ts'
import { tileActionHandlers } from '../../../tile-actions/tile-action-handlers.ts'
import type { EligibilityAppBar } from '../app-bar.ts'
import type { EligibilityDocument, EligibilityOverrides } from '../eligibility-document.ts'
import type { EligibilityReporter } from '../eligibility-reporter.ts'
import type { EligibilityStepEvents } from '../steps/step-events.ts'
import { type SummaryRequest, summaryViewInput } from './summary-input.ts'

interface Surroundings {
  toolkit: JourneyToolkit
  document: EligibilityDocument
  overrides: EligibilityOverrides
  device: Device
  reporter: EligibilityReporter
  appBar: EligibilityAppBar
  stepEvents: EligibilityStepEvents
}

/** Tells the customer how the check ended, and answers the way on that they chose. */
export async function showEligibilitySummary(
  { toolkit, document, overrides, device, reporter, stepEvents }: Surroundings,
  request: SummaryRequest,
  eligibility: EligibilityResult,
): Promise<EligibilitySummaryExit | undefined> {
  const { action, ask, event, flow, tx, view, views } = toolkit
  stepEvents.eligibilitySummary(eligibility)
  const failed = eligibility !== EligibilityResult.Eligible
  const summary = view(1, views.EligibilitySummary, summaryViewInput(document, overrides, tx, failed, request))
  summary.on('openLink', stepEvents.eligibilityOpenLink)
  summary.on('actionSelected', async ({ action: chosen }) => {
    const { type, data } = isRecord(chosen) ? (chosen as { type?: ActionType; data?: object }) : {}
    const handler = type && tileActionHandlers[type as keyof typeof tileActionHandlers]
    if (!handler) return
    reporter.logSummaryUserAction(chosen)
    await handler(device, { ...data, action, ask, event, flow, tx, views, logger: reporter.logger })
  })
  const { statusCode } = (await action(summary)) ?? {}
  summary.remove()
  return Object.values(EligibilitySummaryExit).find(exit => exit === statusCode)
}
