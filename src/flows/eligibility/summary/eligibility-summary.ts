import type { Device } from '#device'
import { type ActionType, EligibilityResult, EligibilitySummaryExit, isRecord } from '#shared'
import type { JourneyToolkit } from '../../journey.ts'
import { tileActionHandlers } from '../../tile-actions/tile-action-handlers.ts'
import { createOverlay, loadDomainConfiguration, onPress } from '../../toolkit/index.ts'
import type { EligibilityAppBar } from '../app-bar.ts'
import type { EligibilityDocument, EligibilityOverrides } from '../eligibility-document.ts'
import type { EligibilityReporter } from '../eligibility-reporter.ts'
import type { EligibilityStepEvents } from '../steps/step-events.ts'
import type { RecordedCheck } from './recorded-check.ts'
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

/**
 * Tells the customer how the check ended, and answers the way on that they chose. The single results, where the history has them,
 * open on top and lead back.
 */
export async function showEligibilitySummary(
  surroundings: Surroundings,
  request: SummaryRequest,
  eligibility: EligibilityResult,
  recorded?: RecordedCheck,
): Promise<EligibilitySummaryExit | undefined> {
  const { toolkit, document, overrides, device, reporter, stepEvents } = surroundings
  const { action, on, tx, view, views } = toolkit
  stepEvents.eligibilitySummary(eligibility)
  const failed = eligibility !== EligibilityResult.Eligible
  const summary = view(1, views.EligibilitySummary, {
    ...summaryViewInput(document, overrides, tx, failed, request),
    showResults: recorded !== undefined,
    timeline: recorded?.session,
    timelineViewables: recorded?.timelineViewables,
  })
  const overlay = createOverlay()
  on('back', () => overlay.isOpen || summary.done({ statusCode: EligibilitySummaryExit.Close }), summary.signal)
  summary.on('openLink', stepEvents.eligibilityOpenLink)
  summary.on(
    'summaryResults',
    onPress(toolkit, async () => recorded && overlay.run(() => showResults(surroundings, recorded))),
  )
  summary.on(
    'actionSelected',
    onPress(toolkit, async ({ action: chosen }) => {
      const { type, data } = isRecord(chosen) ? (chosen as { type?: ActionType; data?: object }) : {}
      const handler = type && tileActionHandlers[type as keyof typeof tileActionHandlers]
      if (!handler) return
      reporter.logSummaryUserAction(chosen)
      await overlay.run(async () => handler(device, { ...data, ...toolkit, logger: reporter.logger }))
    }),
  )
  const { statusCode } = (await action(summary)) ?? {}
  summary.remove()
  return Object.values(EligibilitySummaryExit).find(exit => exit === statusCode)
}

async function showResults(
  { appBar, document, stepEvents, toolkit }: Surroundings,
  recorded: RecordedCheck,
): Promise<void> {
  const { action, signal, tx, view, views } = toolkit
  const [{ answeredQuestions, recordedResultsInput }, { shownSuggestions, suggestionsDocument }] = await action(
    Promise.all([import('./recorded-check.ts'), import('./suggestions-document.ts')]),
  )
  const advice = await action(loadDomainConfiguration(suggestionsDocument).catch(() => ({ suggestions: [] })))
  stepEvents.eligibilitySummaryResults()
  appBar.setAppBar(true)
  appBar.updateProgress(false)
  const results = recordedResultsInput(recorded, document, tx)
  const testResults = [...(results.timeline?.testResults ?? []), ...answeredQuestions(recorded)]
  const page = view(2, views.EligibilitySummaryResult, {
    ...results,
    timeline: { ...results.timeline, testResults },
    suggestions: shownSuggestions(advice, tx),
  })
  appBar.setBackFunctionalityActivation(true)
  await action(Promise.race([page, appBar.backClicked(signal)]))
  page.remove()
  appBar.setAppBar(false)
  appBar.toggleBackButton(false)
}
