import { isRecord } from '#shared'
import type { EligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import type { FlowResultsProvider } from '../../journey.ts'
import type { BuiltCategory } from '../categories.ts'
import type { DiagnosticsTestDefinition } from '../diagnostics-document.ts'

interface Choice {
  configurationCategories: readonly BuiltCategory[]
  /** What the customer did with an earlier session in the device's history. */
  provider: FlowResultsProvider
  answerHandler: { getAnswerIdFromManualEntry(): string | undefined }
  selectionConfig?: Record<string, string[]> | undefined
}

/**
 * Which tests are selected before the customer has chosen any: those of an earlier session or all others, else those that an
 * answer calls for, else those that the document selects. What is mandatory always is.
 */
export function createTestSelectionHandler({
  configurationCategories,
  provider,
  answerHandler,
  selectionConfig,
}: Choice) {
  const session = earlierSession(provider)
  const answerId = answerHandler.getAnswerIdFromManualEntry()
  const categoryIds = answerId && selectionConfig ? (selectionConfig[answerId] ?? []) : undefined

  function selects(test: DiagnosticsTestDefinition, category: BuiltCategory): boolean {
    if (test.isMandatory || category.isMandatory) return true
    if (session) return session.sessionTestIds.includes(test.id) === (session.action === 'retry')
    return categoryIds ? categoryIds.includes(category.id) : test.defaultSelected === true
  }

  return {
    isTestSelected: (testId: string): boolean =>
      configurationCategories.some(category =>
        category.tests.some(test => test.id === testId && selects(test, category)),
      ),
    isCategorySelected(categoryId: string): boolean {
      const category = configurationCategories.find(({ id }) => id === categoryId)
      if (!category || session) return false
      return categoryIds ? categoryIds.includes(categoryId) : Boolean(category.defaultSelected || category.isMandatory)
    },
  }
}

function earlierSession({ devicetimeline }: FlowResultsProvider) {
  const results: unknown[] = Array.isArray(devicetimeline) ? devicetimeline : []
  const chosen = results.filter(isRecord).find(({ action }) => action === 'retry' || action === 'runAdditional') as
    | { action: 'retry' | 'runAdditional'; sessionTestIds?: string[] }
    | undefined
  return chosen && { action: chosen.action, sessionTestIds: chosen.sessionTestIds ?? [] }
}

/** Finds what the customer answered to the question that selects tests. */
export function createManualEntryAnswerHandler({ results }: Pick<EligibilityDecision, 'results'>) {
  return {
    getAnswerIdFromManualEntry(): string | undefined {
      const answered = results.map(({ data }) => data).find(data => isRecord(data) && data.isUsedForTestsPreselection)
      const { allEntries = [] } = (answered ?? {}) as { allEntries?: { selectId?: string }[] }
      return allEntries.find(({ selectId }) => selectId)?.selectId
    },
  }
}
