import { RemoteDiagnosticsResult } from '#cloud'
import type { Sent } from '#contracts'
import type { DiagnosticsCategory, DiagnosticsSummaryCaptions, SummaryCategory } from '#contracts/diagnostics'
import type { CosmeticQuestionsView } from '#contracts/trade-in'
import type { Translate } from '#engine'
import { TestOutcome } from '#shared'
import type { GsxCategoryConfig, GsxDocument, GsxPromptName } from './gsx-document.ts'
import { type GsxCategoryResult, readTestResult } from './gsx-results.ts'

/**
 * What the summary says, each caption under the key "summary_" and its own name. Without one for it, there is no button to test
 * again: the maker's tests can't be repeated from there.
 */
const summaryCaptions = [
  'title',
  'description',
  'category_not_performed',
  'continue_button_caption',
  'no_recommendations',
  'select_all_failed_tests_checkbox_caption',
  'deselect_all_failed_tests_checkbox_caption',
  'select_all_skipped_tests_checkbox_caption',
  'deselect_all_skipped_tests_checkbox_caption',
  'failed_tests_header',
  'skipped_during_testing_header',
  'skipped_tests_header',
  'success_tests_header',
  'severity_count_plural_critical',
  'severity_count_plural_warning',
  'severity_count_plural_info',
  'severity_count_singular_critical',
  'severity_count_singular_warning',
  'severity_count_singular_info',
  'test_aborted_caption',
  'test_estimated_time_caption',
  'test_failed_caption',
  'test_not_supported_caption',
  'test_not_performed_caption',
  'test_result_header',
  'test_running_caption',
  'test_skipped_caption',
  'test_success_caption',
  'test_value_header',
] as const

export function summaryStrings(tx: Translate): Sent<DiagnosticsSummaryCaptions> {
  const own = Object.fromEntries(summaryCaptions.map(name => [name, tx(`summary_${name}`)]))
  return {
    ...(own as Record<(typeof summaryCaptions)[number], ReturnType<Translate>>),
    diagnostics_summary_cards_title: tx('diagnostics_summary_cards_title'),
    diagnostics_show_more: tx('diagnostics_show_more'),
    diagnostics_show_less: tx('diagnostics_show_less'),
    diagnostics_seconds_passed: tx('diagnostics_test_passed_seconds'),
    // Where other summaries lead to what helps, this one leads on.
    diagnostics_summary_tests_results_solutions_button_label: tx('summary_continue_button_caption'),
  }
}

export function describeCategory(
  { title, description, icon, iconType }: GsxCategoryConfig,
  tx: Translate,
): Omit<Sent<DiagnosticsCategory>, 'id'> {
  return { title: tx(title), description: description && tx(description), categoryIcon: { icon, iconType } }
}

/**
 * The results as the summary shows them. A test that several categories share stands in the first of them. A category of which
 * nothing became known stands there as a test that did not run.
 */
export function summarizeResults(
  results: readonly GsxCategoryResult[],
  categories: readonly GsxCategoryConfig[],
  tx: Translate,
): Sent<SummaryCategory>[] {
  const known = new Set<string>()
  return results.flatMap(({ qorId, status, result, tests }) => {
    const config = categories.find(({ id }) => id === qorId)
    if (!config) return []
    const own = tests.filter(({ name }) => !known.has(name))
    for (const { name } of own) known.add(name)
    const described = describeCategory(config, tx)
    const { title, description } = described
    const isUnknown = tests.length === 0 && status !== 'disabled'
    return {
      ...described,
      id: qorId,
      executeState: status,
      drillDownAvailable: false,
      didTheTestRun: !isUnknown && result !== RemoteDiagnosticsResult.Cancel,
      tests: isUnknown
        ? [{ id: qorId, title, description, result: TestOutcome.Skipped }]
        : own.map(({ code, name, result }) => ({
            id: code,
            title: name,
            interactionType: 'auto',
            result: readTestResult(result).outcome,
            defaultSelected: true,
            isMandatory: true,
            state: 'done',
          })),
    }
  })
}

/** What the customer has to do with the phone while the flow waits. */
export function instructionPage(
  { instructions }: GsxDocument,
  name: GsxPromptName,
  tx: Translate,
): Sent<CosmeticQuestionsView['input']> {
  const { title = '', subtitle, description, icon, steps } = instructions.find(({ id }) => id === name) ?? {}
  return {
    id: name,
    title: tx(title),
    subtitle: subtitle && tx(subtitle),
    icon,
    body: {
      description: description && tx(description),
      title: steps?.title && tx(steps.title),
      checklist: steps?.items.map(({ caption, icon }) => ({ caption: tx(caption), icon })),
    },
    options: [],
    // There is nothing to answer: the page goes by itself.
    continueWhenOptionSelected: true,
  }
}
