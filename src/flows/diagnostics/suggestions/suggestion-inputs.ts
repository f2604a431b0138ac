import type { IconDescriptor, Sent } from '#contracts'
import type { DiagnosticsSmartSuggestionsView, Suggestion, SuggestionCategory } from '#contracts/diagnostics'
import type { Translate } from '#engine'
import { ActionControlKind, ActionState, type Severity } from '#shared'
import { translateOrDefault } from '../../toolkit/index.ts'
import type { ConfiguredSuggestion, SuggestionActionDefinition } from '../diagnostics-document.ts'
import type { DiagnosticsCategorySummary } from '../results/diagnostics-category-summaries.ts'
import { DiagnosticsTextKey as Key } from '../text-keys.ts'
import { promotionFirst } from './suggestion-severity.ts'

/** What the customer did about the suggestions, by their ids. */
export interface FollowedSuggestions {
  done: ReadonlySet<string>
  /** Still to be asked whether they helped. */
  asked: ReadonlySet<string>
}

/** Says that a suggestion was followed. */
const performedKey = 'diagnostics_smart_suggestions_severity_performed'

const none: FollowedSuggestions = { done: new Set(), asked: new Set() }

/** Within a category the order is that of the document, then of `sortOrder`, offers first. */
export function buildSuggestionCategories(
  summaries: readonly DiagnosticsCategorySummary[],
  tx: Translate,
  severities: readonly Severity[],
  followed = none,
): Sent<SuggestionCategory>[] {
  return summaries.map(category => {
    const sorted = category.suggestions.toSorted((a, b) => a.sortOrder - b.sortOrder).toSorted(promotionFirst)
    const toInput = (suggestion: ConfiguredSuggestion) => suggestionInput(suggestion, tx, followed)
    return {
      id: category.id,
      title: tx(category.title ?? ''),
      description: category.evaluatedDescription,
      categoryIcon: category.categoryIcon,
      subCategories: category.subCategories,
      showDynamicCategory: category.showDynamicCategory,
      defaultCollapsedCategory: category.defaultCollapsedCategory,
      suggestionArray: sorted
        .filter(suggestion => severities.includes(suggestion.severity) && !isTopRibbon(suggestion))
        .map(toInput),
      topRibbonArray: sorted.filter(isTopRibbon).map(toInput),
    }
  })
}

const isTopRibbon = ({ type, icon, body }: ConfiguredSuggestion) => type === 'topRibbon' && Boolean(icon && body)

function suggestionInput(suggestion: ConfiguredSuggestion, tx: Translate, { done, asked }: FollowedSuggestions) {
  const { id, severity, title = '', body = '' } = suggestion
  const input: Sent<Suggestion> = {
    id,
    severity,
    icon: suggestion.icon as IconDescriptor | undefined,
    strings: { title: tx(title), body: tx(body), performed_caption: tx(performedKey) },
    type: suggestion.type ?? 'text',
    imageUrl: suggestion.imageUri,
    defaultExpanded: suggestion.defaultExpanded,
    alwaysShowActions: suggestion.alwaysShowActions ?? false,
    isDone: done.has(id),
    askForFeedback: asked.has(id),
    actions: oneForEachFlow(suggestion.actions).map(action => ({
      id: action.id,
      state: ActionState.Enabled,
      strings: { caption: tx(action.caption ?? ''), description: tx(action.description ?? '') },
      icon: action.suggestionSelectionIcon ?? action.icon,
    })),
  }
  return input
}

/** Of several actions with the same flow, or with none, the last is offered, in the place of the first. */
function oneForEachFlow(actions: readonly SuggestionActionDefinition[]): SuggestionActionDefinition[] {
  return [...new Map(actions.map(action => [action.data.flowId, action])).values()]
}

interface SuggestionsPage {
  categories: readonly DiagnosticsCategorySummary[]
  tx: Translate
  severityToShow: readonly Severity[]
  /** What to say where there is no advice. */
  withoutAdvice: 'no_advice' | 'nothing_found' | 'nothing_tested' | 'still_testing'
  isLoading: boolean
  /** The phone is there to be tested again. */
  canTest: boolean
  shouldRowReverseSuggestion?: boolean | undefined
  /** "finish" or "continue". */
  navigationButtonId?: string | undefined
  isSmartSuggestionExpandable?: boolean | undefined
  card?: object | undefined
  /** In place of the usual ways on. */
  overrideSmartSuggestionsActions?: readonly { id: string; strings?: { caption?: string } }[] | undefined
  selectedChip?: string | undefined
}

export function buildSmartSuggestionsInput(page: SuggestionsPage): Sent<DiagnosticsSmartSuggestionsView['input']> {
  const { categories, tx, navigationButtonId, selectedChip, overrideSmartSuggestionsActions: ownActions = [] } = page
  const caption = (name: string) => tx(`diagnostics_smart_suggestions_${name}`)
  const hasAdvice = categories.some(({ suggestions }) => suggestions.length > 0)
  const hasChip = selectedChip && selectedChip !== 'runFullDiagnostics'
  const control = (id: string, type: ActionControlKind, key: string) => ({
    id,
    type,
    state: ActionState.Enabled,
    strings: { caption: tx(key) },
  })
  return {
    categories: buildSuggestionCategories(categories, tx, page.severityToShow),
    strings: {
      suggestions_title: hasChip
        ? tx('diagnostics_smart_suggestions_suggestions_title_selected_chip', { selectedChip })
        : caption('suggestions_title'),
      suggestions_subheader: hasAdvice ? caption('suggestions_subheader') : caption(page.withoutAdvice),
      severity_critical: caption('severity_critical'),
      severity_warning: caption('severity_warning'),
      severity_info: caption('severity_info'),
      severity_performed: tx(performedKey),
      back_button_caption: caption('back_button_caption'),
      rerun_tests_button_caption: page.canTest ? translateOrDefault('rerun_tests_button_caption', '', tx) : '',
    },
    navigationButton: navigationButtonId
      ? {
          id: navigationButtonId,
          state: ActionState.Enabled,
          strings: { caption: tx(`diagnostics_smart_suggestion_${navigationButtonId}_button_caption`) },
        }
      : undefined,
    isExpandable: page.isSmartSuggestionExpandable,
    isLoading: page.isLoading,
    searchedTutorials: [],
    shouldRowReverseSuggestion: page.shouldRowReverseSuggestion,
    card: page.card,
    selectedChip,
    feedback: {
      strings: { caption: tx(Key.DiagnosticsSmartSuggestionsFeedbackCaption) },
      actions: [
        control('yes', ActionControlKind.Primary, Key.DiagnosticsSmartSuggestionsFeedbackActionYes),
        control('no', ActionControlKind.Secondary, Key.DiagnosticsSmartSuggestionsFeedbackActionNo),
      ],
    },
    actions: {
      strings: { title: tx(Key.DiagnosticsSmartSuggestionsActionsTitle) },
      actions: [
        ...(navigationButtonId === 'continue'
          ? [control('continue', ActionControlKind.Text, 'diagnostics_smart_suggestion_continue_button_caption')]
          : []),
        ...(ownActions.length > 0
          ? ownActions.map(action => ({ ...action, strings: { caption: tx(action.strings?.caption ?? '') } }))
          : [
              control('done', ActionControlKind.Primary, Key.DiagnosticsSmartSuggestionsActionsDone),
              control('retry', ActionControlKind.Text, Key.DiagnosticsSmartSuggestionsActionsRetry),
            ].filter(({ id }) => page.canTest || id !== 'retry')),
      ],
    },
  }
}
