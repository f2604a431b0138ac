import type { IconDescriptor } from '../common/icon.ts'
import type { DiagnosticsCategory, TestInstruction } from './diagnostics-tests.ts'

/** The customer chooses what to test. */
export interface DiagnosticsCategorySelectionView {
  input: {
    categories: DiagnosticsCategory[]
    strings: {
      title: string
      description?: string | undefined
      start_test: string
      select_all: string
      deselect_all: string
      /** Each "xx" is replaced by a number: the selected tests, then all. */
      category_tests_count?: string | undefined
      /** "xx" is replaced by a number, "sec" by its unit. */
      test_passed_seconds?: string | undefined
      test_estimated_time_caption?: string | undefined
      tests_estimation_min_suffix?: string | undefined
      permissions_prompt_header?: string | undefined
      permissions_prompt_description?: string | undefined
    }
    /** Categories open to show their tests, each with a box of its own. */
    isTestDisplayed?: boolean | undefined
    icons?: Record<string, IconDescriptor | undefined> | undefined
    instructions?: TestInstruction[] | undefined
    requiredPermissions?: string[] | undefined
  }
  result: { selectedTestsIds: string[]; selectedCategoryIds: string[] }
  events: {
    selectionAll: { select: boolean }
    selectionCategory: { categoryId: string; select: boolean }
    selectionTest: { categoryId: string; testId: string; select: boolean }
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DiagnosticsCategorySelection: DiagnosticsCategorySelectionView
  }
}
