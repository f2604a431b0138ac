import { RemoteDiagnosticsResult } from '#cloud'
import { debugLog } from '#shared'
import type { DiagnosticsReporter } from '../../diagnostics/diagnostics-reporter.ts'
import type { JourneyToolkit } from '../../journey.ts'
import type { GsxCategoryConfig, GsxDocument } from './gsx-document.ts'
import type { GsxProvider } from './gsx-provider.ts'
import { type GsxCategoryResult, readTestResult, unknownOutcome } from './gsx-results.ts'
import { describeCategory, summarizeResults, summaryStrings } from './gsx-screens.ts'

const log = debugLog('qor:apps:remote-diagnostics:gsx')

/** A category that the service offers and that the configuration has words for. */
export interface OfferedCategory {
  providerId: string
  qorId: string
  config: GsxCategoryConfig
}

/** What the configuration calls a category in records. */
export const recordedId = (qorId: string) => `gsx_${qorId}`

/** The customer's choice, by the ids of the provider. */
export async function askForCategories(
  { action, tx, view, views }: JourneyToolkit,
  categories: readonly OfferedCategory[],
): Promise<string[]> {
  const selection = view(0, views.DiagnosticsCategorySelection, {
    strings: {
      title: tx('category_selection_view_title'),
      description: tx('category_selection_view_description'),
      start_test: tx('category_selection_start_test_caption'),
      select_all: tx('category_selection_select_all_caption'),
      deselect_all: tx('category_selection_deselect_all_caption'),
    },
    isTestDisplayed: false,
    categories: categories.map(({ providerId, config }) => ({
      ...describeCategory(config, tx),
      id: providerId,
      defaultSelected: true,
      isMandatory: false,
      defaultCollapsed: true,
      // What can be ticked are tests: the category stands for its own.
      tests: [{ id: providerId, title: tx(config.title), defaultSelected: true }],
    })),
  })
  return (await action(selection))?.selectedCategoryIds ?? []
}

/** Runs one category after another, the first of which has begun. One that does not start has no result. */
export async function runCategories(
  { action, externalEvent, tx, view, views }: JourneyToolkit,
  provider: GsxProvider,
  reporter: DiagnosticsReporter,
  categories: readonly OfferedCategory[],
  selected: readonly string[],
): Promise<GsxCategoryResult[]> {
  const [first] = selected
  const done: GsxCategoryResult[] = []
  const describe = (running?: string) => ({
    progressBarStep: { current: done.length, total: categories.length },
    categories: categories.map(({ providerId, config }) => ({
      ...describeCategory(config, tx),
      id: config.id,
      executeState: !selected.includes(providerId)
        ? ('disabled' as const)
        : providerId === running
          ? ('executing' as const)
          : (done.find(({ gsxId }) => gsxId === providerId)?.status ?? ('pending' as const)),
      tests: [],
    })),
  })
  const title = tx('test_execution_view_title')
  const subtitle = tx('test_execution_view_subtitle')
  const page = view(0, views.DiagnosticsTestsExecution, {
    strings: {
      test_execution_title: title,
      automatic_test_execution_title: title,
      auto_tests_title: title,
      test_execution_description: subtitle,
      running_tests_number_caption: subtitle,
    },
    ...describe(first),
    showInteractiveTestsLast: true,
  })
  reporter.createTestSessionGuid()
  for (const { providerId, qorId } of categories) {
    const common = { gsxId: providerId, qorId }
    if (!selected.includes(providerId)) {
      done.push({ ...common, status: 'disabled', result: RemoteDiagnosticsResult.Cancel, tests: [] })
      continue
    }
    page.updateIfShown(describe(providerId))
    const running = provider.run(providerId, providerId === first)
    const outcome = await action(running.catch(error => void log('%s did not run: %O', providerId, error)))
    if (outcome) done.push({ ...common, ...outcome })
    for (const { code, result } of outcome?.tests ?? []) {
      reporter.logTestStart(code, recordedId(qorId))
      externalEvent('testStart', { id: code, categoryId: recordedId(qorId) })
      reporter.logTestEnd(code, readTestResult(result).text, {})
    }
    page.updateIfShown(describe())
  }
  page.remove()
  return done
}

/** Shows what came of it all until the customer goes on. */
export async function showGsxSummary(
  { action, on, tx, view, views }: JourneyToolkit,
  { icons, options }: GsxDocument,
  categories: readonly OfferedCategory[],
  results: readonly GsxCategoryResult[],
): Promise<void> {
  const all = categories.map(
    ({ providerId: gsxId, qorId }) => results.find(each => each.qorId === qorId) ?? { gsxId, qorId, ...unknownOutcome },
  )
  const configs = categories.map(({ config }) => config)
  const { categoryNotPerformed: notPerformed, categoryDoneBad: fail, categoryDoneGood: success } = icons
  const summary = view(0, views.DiagnosticsSummary, {
    strings: summaryStrings(tx),
    categories: summarizeResults(all, configs, tx),
    isTestDisplayed: true,
    displayTestsRawValue: false,
    allTestsExecuted: true,
    hideRetestButton: true,
    showContinueButton: true,
    instructions: [],
    tutorials: [],
    icons: {},
    instructionOnFocus: tx('summary_instruction_on_focus'),
    showSkippedTestResult: options.showSkippedTestResult,
    indicationIcons: { notPerformed, fail, success, skipped: notPerformed },
  })
  const leave = () => summary.done(undefined)
  summary.on('runSuggestions', leave)
  on('back', leave, summary.signal)
  await action(summary)
}
