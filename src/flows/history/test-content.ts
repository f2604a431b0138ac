import type { IconDescriptor } from '#contracts'
import type { TimelineSession } from '#contracts/history'
import type { Translate } from '#engine'
import { createTemplateScope, Severity } from '#shared'
import { ReportTextKey } from './report-text-keys.ts'
import type { HealthcheckContent, TestsContent } from './timeline-content-document.ts'

/** The parts of a health check that a session has values of, by their place on its pages. */
export function healthcheckEntries({ categories }: HealthcheckContent, tx: Translate) {
  const sections = categories.flatMap(({ panels }) =>
    panels.flatMap(({ name = '', sections }) => sections.map(section => ({ name, ...section }))),
  )
  return sections.flatMap(({ name, type, handler, handlers }) => {
    const isChart = ['LineChart', 'BarChart', 'PieChart'].includes(type)
    const shown = isChart ? [{ ...handler, caption: name }] : handlers
    return shown.map(({ id, type: handlerType, caption = '', icon }) => ({
      caption: caption && tx(caption),
      id: id ?? handlerType ?? '',
      icon,
      type,
    }))
  })
}

export function healthcheckRecommendations({ recommendations }: HealthcheckContent, tx: Translate) {
  return recommendations.map(({ id, icon, handler, recommend }) => ({
    id: id ?? handler.type ?? '',
    icon,
    severities: Object.entries(recommend).map(([severity, { title = '', body = '' }]) => ({
      severity: Severity[severity as keyof typeof Severity],
      title: tx(title),
      body: tx(body),
    })),
  }))
}

export function categoryList(gsx: TestsContent, diagnostics: TestsContent, health: HealthcheckContent, tx: Translate) {
  const tested = [...gsx.categories, ...diagnostics.categories].map(category => ({
    ...category,
    categoryIcon: iconOf(category) ?? iconOf({ ...category.categoryIcon }),
  }))
  const checked = health.categories.map(category => ({ ...category, categoryIcon: category.icon }))
  // Tests and health checks may know the same category.
  const all = [...tested, ...checked]
  const known = all.filter(({ id }, index) => all.findIndex(other => other.id === id) === index)
  return known.map(({ id, title = '', description, categoryIcon }) => ({
    id,
    title: tx(title),
    description: description ? tx(description) : '',
    categoryIcon,
  }))
}

/** An icon that a document names, or describes. */
function iconOf({ icon, iconType = 'material' }: { icon?: string | IconDescriptor | undefined; iconType?: unknown }) {
  return typeof icon === 'string' ? ({ icon, iconType } as IconDescriptor) : icon
}

type Results = NonNullable<TimelineSession['testResults']>

/** What the tests of a session have measured: in a repair, those before it. */
function measured(session: TimelineSession | undefined): Results {
  const results = session?.troubleshoot?.testResults ?? session?.testResults ?? []
  return results.filter(result => result?.value)
}

export function suggestionList(
  suggestions: readonly TestsContent['suggestions'][number][],
  session: TimelineSession | undefined,
  tx: Translate,
) {
  const values = Object.fromEntries(measured(session).map(({ testId, value }) => [testId, value]))
  return suggestions.map(suggestion => ({
    id: suggestion.id,
    icon: iconOf(suggestion),
    strings: {
      title: tx(suggestion.title ?? '', values),
      body: tx(suggestion.body ?? ''),
      performed_caption: tx(ReportTextKey.SmartSuggestionActionPerformed),
      not_performed_caption: tx(ReportTextKey.SmartSuggestionActionNotPerformed),
    },
  }))
}

export function testList(
  tests: readonly TestsContent['tests'][number][],
  session: TimelineSession | undefined,
  tx: Translate,
) {
  const results = measured(session)
  return tests.map(({ id, type, instruction, estimatedTime, interactionType = 'auto', ...test }) => {
    const title = instruction?.title || test.title
    const result = results.find(({ testId }) => testId === id)
    const caption = (key: string | undefined) => {
      const text = key && tx(key, result && createTemplateScope({ value: result.value }))
      // Where the value is missing that it tells, the usual word for the result says more.
      return String(text ?? '').includes('${') ? undefined : text
    }
    return {
      id,
      title: title ? tx(title) : '',
      type: type === 'testLibrary' ? ('interactive' as const) : ('auto' as const),
      description: instruction?.description ? tx(instruction.description) : '',
      estimatedTime,
      interactionType,
      icon: { icon: 'wifi', iconType: 'material' as const },
      testFailCaption: caption(test.testFailCaption),
      testSuccessCaption: caption(test.testSuccessCaption),
    }
  })
}
