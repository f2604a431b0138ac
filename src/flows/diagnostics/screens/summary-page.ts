import type { Sent } from '#contracts'
import type { ArticleSearch, DiagnosticsSummaryView, PhoneDashboard } from '#contracts/diagnostics'
import type { ViewProxy } from '#engine'
import { TestOutcome } from '#shared'
import { getResultIcons } from '../../toolkit/index.ts'
import { categoryInputs } from '../categories.ts'
import { countBySeverity, type DiagnosticsCategorySummary } from '../results/diagnostics-category-summaries.ts'
import type { DiagnosticsSession } from '../session.ts'
import { redrawWithPhone } from '../without-phone.ts'
import { summaryStrings } from './captions.ts'

interface Look {
  dashboard?: Sent<PhoneDashboard>
  shouldViewAllCategories?: boolean
  previousSearchTerm?: string | undefined
  search?: Sent<ArticleSearch> | undefined
}

export function showDiagnosticsSummary(
  session: DiagnosticsSession,
  summaries: readonly DiagnosticsCategorySummary[],
  look: Look = {},
): { page: ViewProxy<DiagnosticsSummaryView> } {
  const { document, toolkit } = session
  const { event, tx, view, views } = toolkit
  const { categorySummary, icons, isTestDisplayed, options } = document
  event('toggleFooter', { show: categorySummary.hideFooter === false })
  const input: Sent<DiagnosticsSummaryView['input']> = {
    ...look,
    instructionOnFocus: 'title',
    instructions: [],
    isTestDisplayed,
    isExpandable: isTestDisplayed,
    displayTestsRawValue: options.displayTestsRawValue ?? false,
    ...findingsInput(session, summaries),
    indicationIcons: getResultIcons(document),
    hideRetestButton: options.hideRetestButton,
    showFinishButton: options.showFinishButton,
    showContinueButton: options.showContinueButton,
    swapTestsResult: options.swapTestsResult,
    showSkippedTestResult: options.showSkippedTestResult,
    infoTestsIds: options.infoTestsIds,
    showTestCountOnWeb: options.showTestCountOnWeb,
    cards: session.cards.map(({ id, badge, cardContent, cardHeader, cardMedia }) => ({
      id,
      badge: badge && { content: badge.content && tx(badge.content) },
      cardMedia,
      cardContent: cardContent && tx(cardContent),
      cardHeader: cardHeader && { ...cardHeader, title: tx(cardHeader.title ?? '') },
    })),
    tutorials: [],
    shouldViewSearchedTutorials: false,
    icons,
  }
  const page = view(0, views.DiagnosticsSummary, input)
  redrawWithPhone(session, () => page.updateIfShown({ strings: strings(session) }), page.signal)
  return { page }
}

/** What the page shows of the results. */
export function findingsInput(session: DiagnosticsSession, summaries: readonly DiagnosticsCategorySummary[]) {
  return {
    allTestsExecuted: summaries.every(({ tests }) =>
      tests.every(({ id }) => session.standings.of(id)?.result === TestOutcome.Pass),
    ),
    strings: strings(session),
    categories: summaryCategories(session, summaries),
  }
}

/** Without the phone there is nothing to test again. */
function strings({ device, forbidden, measuredCaptions, toolkit: { tx } }: DiagnosticsSession) {
  const tests = forbidden.map(({ title = '' }) => String(tx(title))).join(', ')
  return {
    ...summaryStrings(tx, measuredCaptions),
    nothing_tested: tests && tx('diagnostics_summary_not_allowed', { tests }),
    ...(device.hasLeft && { retest_all_button_caption: '', run_failed_skipped_tests_button_caption: '' }),
  }
}

function summaryCategories(
  { standings, toolkit }: DiagnosticsSession,
  summaries: readonly DiagnosticsCategorySummary[],
) {
  const { tx } = toolkit
  const shown = summaries.filter(({ isHidden }) => !isHidden)
  const inputs = categoryInputs(shown, tx, ({ id, defaultSelected }) => {
    const { data: _, ...standing } = standings.of(id) ?? {}
    // To test again what was never tested, the customer chooses it.
    return { ...standing, defaultSelected: defaultSelected && 'state' in standing }
  })
  return inputs.map((category, position) => {
    const summary = shown[position] as DiagnosticsCategorySummary
    return {
      ...category,
      description: summary.evaluatedDescription,
      isPromoted: summary.isPromoted,
      didTheTestRun: summary.tests.some(({ id }) => standings.hasRun(id)),
      drillDownAvailable: summary.drillDownAvailable,
      numberOfSuggestions: countBySeverity(summary),
      suggestions: summary.suggestions.map(({ icon, severity, title = '' }) => ({
        icon: typeof icon === 'string' ? { icon } : icon,
        severity,
        strings: { title: tx(title) },
      })),
    }
  })
}
