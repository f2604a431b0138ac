import type { ContextLogger } from '#device'
import { LogSeverity, SessionType, whenAborted } from '#shared'
import { defineReporter, record, summarizeAppsStorageUsage } from '../toolkit/index.ts'
import { ratingRecords } from './content/article-rating.ts'
import type { SuggestionOutcome } from './suggestions/action-handlers.ts'

type Facts = Record<string, unknown>

/** A record whose data are the facts as they are given. */
const facts = <Given extends object = Facts>(type: string) => record(type, (given: Given) => given)

const records = {
  logCategorySelectionScreen: record('category_selection', (categoriesId: string[]) => ({ categoriesId })),
  logCategoryStart: record(
    'category_selection_action_start',
    (selectedCategoriesId: string[], testsPerCategory: Record<string, string[]>) => ({
      selectedCategoriesId,
      testsPerCategory,
    }),
  ),
  logSelectionTest: record('diagnostics_selection_action', (categoryId: string, testId: string, selected: boolean) => ({
    action: selected ? 'selectTest' : 'unselectTest',
    categoryId,
    testId,
  })),
  logSelectionCategory: record('diagnostics_selection_action', (categoryId: string, selected: boolean) => ({
    action: selected ? 'selectCategory' : 'unselectCategory',
    categoryId,
  })),
  logSelectionAll: record('diagnostics_selection_action', (selected: boolean) => ({
    action: selected ? 'selectAll' : 'unselectAll',
  })),
  logPreDiagnosticsAction: facts<{ actionId: string }>('pre_diagnostics_action'),
  logDiagnosticsIntroStart: record('diagnostics_intro_start', () => ({ state: 'start' })),
  logDiagnosticsIntroEnd: record('diagnostics_intro_option_selected', (optionSelected: string) => ({
    state: 'end',
    optionSelected,
  })),

  logTestStart: record('test_start', (id: string, categoryId: string) => ({ id, categoryId })),
  logTestEnd: record(
    'test_end',
    (id: string, testResult: string | null, info: { value?: unknown }, faultCode?: string) => ({
      id,
      testResult,
      testInfo: summarizeAppsStorageUsage(id, info),
      faultCode,
    }),
  ),
  logInteractiveTestsPromptStart: record('interactive_tests_prompt_start'),
  logInteractiveTestsPromptEnd: facts<{ actionId: string | undefined }>('interactive_tests_prompt_end'),
  faultCodes: record('fault_codes', (codes: unknown[]) => ({ codes })),

  diagnosticsSummary: record('diagnostics_summary'),
  logCategorySummary: record('category_summary', (categorySeverity: Record<string, string[]>) => ({
    categorySeverity,
  })),
  logCategorySummaryDone: record('category_summary_done'),
  logCategoryRetest: record('category_summary_retest', (runNonExecutedTests: boolean | undefined) => ({
    runNonExecutedTests,
  })),
  logRunSelectedTestsSummary: record('category_summary_run_selected_tests', (selectedTests: string[]) => ({
    selectedTests,
  })),
  logSummaryAccordionAction: facts<object>('diagnostics_summary_action'),
  logDiagnosticsExecuteSkippedDiagnostics: record('diagnostics_execute_skipped_diagnostics'),
  logPromotedCategoryViewAll: record('promoted_category_view_all'),
  logShowMoreCategories: record('show_more_categories', (data: unknown) => Object(data ?? {}) as object),
  categorySummarySearch: facts<{ search_action: string; search_term: string; found: string }>(
    'category_summary_search',
  ),
  logSelectedCard: facts<{ cardId: string }>('diagnostics_card_selection'),
  logCardPreviewAction: facts('suggestions_diagnostics_marketing_promotion_action_trigger'),
  logMarketingPromotionPreviewAction: facts('diagnostics_card_preview_action'),

  logStartSuggestion: record('diagnostics_start_suggestions'),
  logSuggestion: facts('triggered_suggestion_info'),
  logShownSmartSuggestion: record(
    'smart_suggestion_shown',
    ({ id, reportingName }: { id: string; reportingName?: string | undefined }) => ({ id, reportingName }),
  ),
  logCategorySuggestions: record('category_suggestion_view', (id: string, listOfSuggestions: object) => ({
    id,
    listOfSuggestions,
  })),
  logSuggestionSelected: facts('suggestion_selected'),
  logCategorySuggestionAction: record('category_suggestion_action', (suggestion: object) => ({ suggestion })),
  logCategorySuggestionActionEnd: record(
    'category_suggestion_action_end',
    (suggestion: { id: string; actionId: string; outcome: SuggestionOutcome }) => ({ suggestion }),
  ),
  logCategorySuggestionPerformed: record('category_summary_update', (id: string, listOfSuggestions: object) => ({
    id,
    listOfSuggestions,
  })),
  logSuggestionFeedbackShown: facts<{ categoryId: string; suggestionId: string }>('suggestion_feedback_shown'),
  logSuggestionFeedback: facts('suggestion_feedback'),
  logSmartSuggestionAction: facts<object>('smart_suggestion_action'),
  logSmartSuggestionsEnd: record('smart_suggestions_end', (buttonId: string) => ({ buttonId })),

  logCategorySuggestionVideoStart: record(
    'category_suggestion_video_start',
    (videoId: string, tutorialId: string, reportingName: string | undefined) => ({
      videoId,
      tutorialId,
      reportingName,
    }),
  ),
  logCategorySuggestionVideoEnd: record('category_suggestion_video_end'),
  ...ratingRecords,
  logGuideMeStart: record('guidance_start', (id: string, hostingContentId: string | undefined, deviceInfo: object) => ({
    id,
    hostingContentId,
    deviceInfo,
  })),
  logGuideMeStep: record('guidance_step', (order: number, stepName: string) => ({ order, stepName })),
  logGuideMeEnd: record('guidance_end', (guideResult: unknown, exitStatus: string, guideId: string) => ({
    guideResult,
    exitStatus,
    guideId,
  })),
  logHtmlReport: record('html_report', (html: string) => ({ html })),
}

const session = ['diagnosticsSessionGuid', SessionType.Diagnostics]
const createJourneyReporter = defineReporter(session, records)
/** The maker's service knows the session by a name of its own. */
const createRemoteReporter = defineReporter([...session, 'gsxDiagnosticsSessionGuid'], records)

/** Writes what the customer tests, what comes of it and what they do about it. */
export type DiagnosticsReporter = ReturnType<typeof createDiagnosticsReporter>

/** The records of one run of tests share an identifier, and so do those of one video. */
export function createDiagnosticsReporter(logger?: ContextLogger, signal?: AbortSignal, isRemote = false) {
  const reporter = isRemote ? createRemoteReporter(logger, signal) : createJourneyReporter(logger, signal)
  const vantrelLogger = reporter.logger
  const run = 'diagnosticsTestingSessionGuid'
  const video = 'videoSessionGuid'
  const clearTestSessionGuid = () => vantrelLogger.removeContext(run)
  if (signal) whenAborted(signal, clearTestSessionGuid)
  return Object.assign(reporter, {
    vantrelLogger,
    createTestSessionGuid: () => reporter.addContext(run),
    clearTestSessionGuid,
    createVideoSessionGuid: () => reporter.addContext(video),
    clearVideoSessionGuid: () => vantrelLogger.removeContext(video),
    /** Leaves later records as they are, other than that of most journeys. */
    logDeviceInfo(device: { imei?: string | undefined } = {}, mobile_network?: object) {
      const imei = device.imei || reporter.getImeiContext()
      vantrelLogger.log(LogSeverity.info, 'device_info', { device: { ...device, imei }, mobile_network })
    },
  })
}
