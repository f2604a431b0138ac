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

/** The session's categories that the tests tell something of. Where one was skipped, nobody knows that nothing is wrong. */
export function mergeDiagnosticsCategories(
  categories: CategorySeverity[] | null | undefined,
  testResults: TestResult[] | null | undefined,
  viewables: TimelineViewables,
): (CategorySeverity & ViewableCategory)[] {
  const { None } = TimelineSeverityLevel
  return (categories ?? []).flatMap(category => {
    const own = (testResults ?? []).filter(({ categoryId }) => categoryId === category.id)
    const hasAdvice = (category.severityLevel ?? None) !== None
    const isKnown = own.length > 0 && (hasAdvice || !own.some(({ finalResult }) => finalResult === 'Skipped'))
    const named = viewables.categories?.find(({ id }) => id === category.id)
    return isKnown && named ? [{ ...category, ...named }] : []
  })
}
