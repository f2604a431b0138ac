import type { Sent } from '#contracts'
import type { DiagnosticsCategorySelectionView } from '#contracts/diagnostics'
import { JourneyStatus, ViewStepName } from '#shared'
import { categoryInputs, testIdsOf } from '../categories.ts'
import { createManualEntryAnswerHandler, createTestSelectionHandler } from '../results/test-selection.ts'
import { leaveByBack } from '../run/rerun.ts'
import { type DiagnosticsSession, showBar } from '../session.ts'

/** The customer chooses what to test. */
export async function selectTests(session: DiagnosticsSession, signal: AbortSignal): Promise<void> {
  const { categories, document, input, journeyStatus, reporter, toolkit } = session
  const { event, on, view, views } = toolkit
  reporter.logCategorySelectionScreen(categories.map(({ id }) => id))
  if (session.autoRuns) {
    session.selectedIds = testIdsOf(categories)
    return
  }

  if (session.hidesBar) showBar(session, true)
  const { showBackOnCategorySelection } = document.options
  if (showBackOnCategorySelection) event('toggleAppBarBackButton', { show: true })
  event('progressBarCurrentStepId', { stepId: ViewStepName.DiagnosticsTestsSelection })
  const page = view(0, views.DiagnosticsCategorySelection, selectionInput(session))
  page.on('selectionTest', ({ categoryId, testId, select }) => reporter.logSelectionTest(categoryId, testId, select))
  page.on('selectionCategory', ({ categoryId, select }) => reporter.logSelectionCategory(categoryId, select))
  page.on('selectionAll', ({ select }) => reporter.logSelectionAll(select))
  journeyStatus(JourneyStatus.ActionRequired)
  on('back', page.remove, signal)

  const selection = await toolkit.action(page)
  event('areTestRunned', selection !== undefined)
  journeyStatus(JourneyStatus.InProgress)
  if (showBackOnCategorySelection) event('toggleAppBarBackButton', { show: false })
  if (!selection) return leaveByBack(session)

  session.skipsRun = false
  session.selectedIds = selection.selectedTestsIds
  session.ownChoice = selection.selectedTestsIds
  if (!session.hasToldChannel) reporter.logChannel(input.channel)
  session.hasToldChannel = true
}

function selectionInput({ categories, document, input, ownChoice, toolkit }: DiagnosticsSession) {
  const { tx } = toolkit
  const { icons, isTestDisplayed, selectionConfig } = document
  const selection = createTestSelectionHandler({
    configurationCategories: categories,
    provider: input.provider,
    answerHandler: createManualEntryAnswerHandler(input.decision),
    selectionConfig,
  })
  const shown = categoryInputs(categories, tx, (test, category) => ({
    defaultSelected:
      ownChoice?.includes(test.id) ?? (selection.isTestSelected(test.id) || selection.isCategorySelected(category.id)),
    testDefaultIcon: icons.testDefaultIcon ?? icons.time,
  }))
  const pageInput: Sent<DiagnosticsCategorySelectionView['input']> = {
    categories: shown
      .filter(({ tests }) => tests.length > 0)
      .map(category => ({ ...category, defaultSelected: !ownChoice && selection.isCategorySelected(category.id) })),
    strings: {
      title: tx('diagnostics_category_selection_title'),
      description: tx('diagnostics_category_selection_description'),
      start_test: tx('diagnostics_category_selection_start_test'),
      select_all: tx('diagnostics_select_all'),
      deselect_all: tx('diagnostics_deselect_all'),
      test_passed_seconds: tx('diagnostics_test_passed_seconds'),
      category_tests_count: tx('diagnostics_category_tests_count'),
      tests_estimation_min_suffix: tx('tests_estimation_min_suffix'),
      test_estimated_time_caption: tx('test_estimated_time_caption'),
      permissions_prompt_header: '',
      permissions_prompt_description: '',
    },
    instructions: [],
    requiredPermissions: [],
    isTestDisplayed,
    icons,
  }
  return pageInput
}

/** The tests that were selected, in the order of the page. */
export function selectedTests({ categories, selectedIds }: DiagnosticsSession): string[] {
  return testIdsOf(categories).filter(id => selectedIds.includes(id))
}
