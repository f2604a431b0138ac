import type { IconDescriptor } from '#contracts'
import type {
  CategorySeverity,
  TestResult,
  TimelineViewables,
  TriggeredRecommendation,
  TriggeredSuggestion,
  ViewableCategory,
} from '#contracts/history'
import { TimelineSeverityLevel } from '#shared'
import { type AnySeverity, getWorstSeverity } from './severities.ts'

/** How a category was doing, and how it does since something was done about it. */
export interface CategorySummary {
  id: string
  beforeSeverity: AnySeverity
  afterSeverity: AnySeverity
  /** Its severities don't say how it is doing. */
  isUnknown?: boolean
  icon?: IconDescriptor | undefined
  title: string
}

type Category = Pick<ViewableCategory, 'id'> & { title?: string | undefined }

export function createCategorySummaries({ categories = [] }: TimelineViewables) {
  const find = (id: string) => categories.find(category => category.id === id)

  function summarize<Item extends { categoryId?: string | null | undefined; severity?: AnySeverity }>(
    { id }: Category,
    items: Item[] | null | undefined,
    isDone: (item: Item) => boolean,
  ) {
    const own = (items ?? []).filter(({ categoryId }) => categoryId === id)
    return {
      id,
      beforeSeverity: getWorstSeverity(own),
      afterSeverity: getWorstSeverity(own.filter(item => !isDone(item))),
      icon: find(id)?.categoryIcon,
    }
  }

  return {
    getHealthcheckCategories: (
      shown: Category[],
      recommendations: TriggeredRecommendation[] | null | undefined,
    ): CategorySummary[] =>
      shown.map(category => ({
        ...summarize(category, recommendations, ({ actionPerformed }) => Boolean(actionPerformed)),
        title: category.title ?? '',
      })),
    getDiagnosticsCategories: (
      shown: Category[],
      suggestions: TriggeredSuggestion[] | null | undefined,
    ): CategorySummary[] =>
      shown.map(category => ({
        ...summarize(category, suggestions, ({ action }) => Boolean(action?.length)),
        title: find(category.id)?.title ?? '',
      })),
  }
}

export function findCriticalCategory(summaries: CategorySummary[]): CategorySummary | undefined {
  const { Blocker, Critical } = TimelineSeverityLevel
  return summaries.find(({ beforeSeverity }) => beforeSeverity === Blocker || beforeSeverity === Critical)
}

/** The session's categories that were tested and have a name. */
export function mergeDiagnosticsCategories(
  categories: CategorySeverity[] | null | undefined,
  testResults: TestResult[] | null | undefined,
  viewables: TimelineViewables,
): (CategorySeverity & ViewableCategory)[] {
  return (categories ?? []).flatMap(category => {
    const isTested = testResults?.some(({ categoryId }) => categoryId === category.id)
    const named = viewables.categories?.find(({ id }) => id === category.id)
    return isTested && named ? [{ ...category, ...named }] : []
  })
}

/** Without advice, all is well only where every test passed that the phone has something for. */
export function staysUnknown(
  categoryId: string,
  severity: AnySeverity,
  testResults: TestResult[] | null | undefined,
): boolean {
  const results = (testResults ?? []).filter(test => test.categoryId === categoryId)
  const possible = results.filter(({ finalResult }) => finalResult !== 'NotSupported')
  const isWell = possible.length > 0 && possible.every(({ finalResult }) => finalResult === 'Pass')
  return results.length > 0 && !isWell && (severity || TimelineSeverityLevel.None) === TimelineSeverityLevel.None
}

/** Whether a test has found a fault, or came to nothing. One that was skipped, or that the phone has nothing for, is neither. */
export function hasFailed({ finalResult }: TestResult): boolean {
  return !finalResult || ['Fail', 'Error', 'NotFound'].includes(finalResult)
}
