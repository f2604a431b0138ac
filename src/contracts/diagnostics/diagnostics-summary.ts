import type { AccordionAction, Severity, TestResultGroup } from '#shared'
import type { ShownCard } from '../cards/shown-card.ts'
import type { IconDescriptor } from '../common/icon.ts'
import type { ArticleSearch, FoundArticle } from './article-search.ts'
import type { Suggestion } from './diagnostics-smart-suggestions.ts'
import type { DiagnosticsCategory, ResultCaptions, ResultIcons, TestInstruction } from './diagnostics-tests.ts'

/** What a diagnostics run found. Each flavour reads the members that it shows, and reports what it offers. */
export interface DiagnosticsSummaryView {
  input: {
    categories: SummaryCategory[]
    strings: DiagnosticsSummaryCaptions
    icons?: Record<string, IconDescriptor | undefined> | undefined
    indicationIcons?: ResultIcons | undefined
    /** Tests whose result is information, neither good nor bad. */
    infoTestsIds?: string[] | undefined
    /** Skipped tests have a group of their own and don't count as failed. */
    showSkippedTestResult?: boolean | undefined
    /** Failed tests come before passed ones on a wide screen. */
    swapTestsResult?: boolean | undefined
    showFinishButton?: boolean | undefined
    showContinueButton?: boolean | undefined
    hideRetestButton?: boolean | undefined
    displayTestsRawValue?: boolean | undefined
    showTestCountOnWeb?: boolean | undefined
    isExpandable?: boolean | undefined
    isTestDisplayed?: boolean | undefined
    allTestsExecuted?: boolean | undefined
    instructionOnFocus?: string | undefined
    instructions?: TestInstruction[] | undefined

    dashboard?: PhoneDashboard | undefined
    cards?: (ShownCard & { badge?: { content?: string | undefined } | undefined })[] | undefined
    tutorials?: FoundArticle[] | undefined
    search?: ArticleSearch | undefined
    shouldViewAllCategories?: boolean | undefined
    shouldViewSearchedTutorials?: boolean | undefined
    previousSearchTerm?: string | undefined
  }
  /** The customer leaves, perhaps with what comes next. */
  result: object | null | undefined
  events: {
    runSuggestions: void
    runSelectedTests: { testIds: string[] }
    retest: { categories?: string[]; runNonExecutedTests?: boolean }
    accordionAction: { resultType: TestResultGroup; action: AccordionAction; categoryId?: string }

    categorySelected: {
      categoryId: string
      shouldViewAllCategories?: boolean
      shouldViewSearchedTutorials?: boolean
      previousSearchTerm?: string
      shouldRowReverseSmartSuggestion?: boolean
    }
    suggestionAction: { suggestionId: string; actionId: string; categoryId: string; title?: string }
    suggestionSelected: { suggestionId: string; categoryId: string; title?: string }
    cardClicked: { cardId: string }
    cardSelected: { card: object }
    dashboardClicked: void
    statusReportClicked: void
    showMoreClicked: unknown
    viewAllCategories: void
    backButtonClicked: void
    startSearch: void
    searchTerm: { term: string }
    searchTermSelected: { id: string; title: string }
    stopSearch: { action?: string; searchTerm: string }
    foundTutorial: { searchTerm: string; tutorialId: string }
  }
}

/** What is to be said of the phone as a whole: before it was tested, or after. Texts may hold markup. */
export interface PhoneDashboard {
  title?: string | undefined
  status?: string | undefined
  description?: string | undefined
  statusIcon?: IconDescriptor | undefined
  /** Marks what is urgent, if anything is. */
  warningIcon?: IconDescriptor | undefined
  goToCatIcon?: IconDescriptor | undefined
  scanButtonIcon?: IconDescriptor | undefined
  scanButtonCaption?: string | undefined
  showLoader?: boolean | undefined
  /** A press on it starts the tests. */
  clickable?: boolean | undefined
  /** Where nothing is urgent, how each category is. */
  goodDescription?:
    | {
        description?: string | undefined
        goToCatIcon?: IconDescriptor | undefined
        listStrings: {
          name: string
          categoryId: string
          permissionIndication: string
          icon?: IconDescriptor | undefined
          /** "retest" where a permission is missing. */
          event: string
        }[]
      }
    | undefined
}

export interface SummaryCategory extends DiagnosticsCategory {
  /** In place of `categoryIcon`. */
  icon?: string | undefined
  iconType?: IconDescriptor['iconType'] | undefined
  didTheTestRun?: boolean | undefined
  drillDownAvailable?: boolean | undefined
  /** Its first suggestion stands above all results, in the place of the title. Lists of all categories leave it out. */
  isPromoted?: boolean | undefined
  suggestions?: (Pick<Suggestion, 'icon' | 'strings'> & { severity?: Severity | undefined })[] | undefined
  /** How many suggestions the category has, by severity. */
  numberOfSuggestions?: Record<string, number> | undefined
}

export interface DiagnosticsSummaryCaptions extends ResultCaptions {
  title: string
  description: string
  /** In place of the description where no test has run: why not. */
  nothing_tested?: string | undefined
  failed_tests_header: string
  skipped_tests_header?: string | undefined
  skipped_during_testing_header: string
  success_tests_header: string
  info_tests_header?: string | undefined
  /** Leads to the suggestions. */
  diagnostics_summary_tests_results_solutions_button_label?: string | undefined
  retest_all_button_caption?: string | undefined
  run_failed_skipped_tests_button_caption?: string | undefined
  continue_button_caption?: string | undefined
  finish_button_caption?: string | undefined
  select_all_failed_tests_checkbox_caption?: string | undefined
  deselect_all_failed_tests_checkbox_caption?: string | undefined
  select_all_skipped_tests_checkbox_caption?: string | undefined
  deselect_all_skipped_tests_checkbox_caption?: string | undefined
  diagnostics_summary_category_tests_count?: string | undefined
  diagnostics_seconds_passed?: string | undefined
  test_value_header?: string | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DiagnosticsSummary: DiagnosticsSummaryView
  }
}
