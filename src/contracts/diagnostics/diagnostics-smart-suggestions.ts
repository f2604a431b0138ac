import type { PanelExpansion, Severity } from '#shared'
import type { CardPreviewEvents, OpenedCard } from '../cards/card-preview.ts'
import type { ActionControl } from '../common/action-control.ts'
import type { IconDescriptor } from '../common/icon.ts'
import type { ViewActionButton } from '../common/view-action-button.ts'
import type { ArticleSearch, FoundArticle } from './article-search.ts'

/** What the customer can do about the results of the tests. Each flavour reads the members that it shows. */
export interface DiagnosticsSmartSuggestionsView {
  input: {
    categories: SuggestionCategory[]
    strings: {
      suggestions_title: string
      suggestions_subheader?: string | undefined
      severity_critical: string
      severity_warning: string
      severity_info: string
      /** In place of the buttons of a suggestion that was followed. */
      severity_performed?: string | undefined
      back_button_caption?: string | undefined
      rerun_tests_button_caption?: string | undefined
      description?: string | undefined
    }
    /** Categories open and close. */
    isExpandable?: boolean | undefined
    /** "finish" leaves the page; any other asks for the suggestions that were held back. */
    navigationButton?: ViewActionButton | undefined
    /** What a followed suggestion asks. */
    feedback?: { strings: { caption: string }; actions: ActionControl[] } | undefined
    /** The ways on, below the suggestions. "done" leaves the page, and "continue" asks for those that were held back. */
    actions?: { strings: { title: string }; actions: ActionControl[] } | undefined

    isLoading?: boolean | undefined
    searchedTutorials?: FoundArticle[] | undefined
    search?: ArticleSearch | undefined
    shouldRowReverseSuggestion?: boolean | undefined
    card?: OpenedCard | undefined
    selectedChip?: string | undefined
  }
  result: 'exit' | undefined
  events: CardPreviewEvents & {
    suggestionAction: { suggestionId: string; actionId: string; categoryId: string; title?: string }
    suggestionFeedback: { suggestionId: string; actionId: string; categoryId: string }
    suggestionSelected: { suggestionId: string; categoryId: string; title?: string }
    accordionAction: { action: PanelExpansion; categoryId: string; smartSuggestionId?: string }
    continueButtonSelected: object
    rerunButtonSelected: { backpoint: string | null; actionId?: string }

    searchTerm: { term: string }
    clearSearchedTutorials: void
    stopSearch: { searchTerm: string }
    foundTutorial: { searchTerm: string; tutorialId: string }
    searchTermSelected: { id: string; title: string }
    onCardClick: string
  }
}

export interface ArticleGroup {
  id: string
  title: string
  icon?: IconDescriptor | undefined
  expanded?: boolean | undefined
  items: { id: string; title: string; icon?: IconDescriptor | undefined }[]
}

export interface SuggestionCategory {
  id: string
  /** Texts may hold markup. */
  title: string
  description?: string | undefined
  categoryIcon?: IconDescriptor | undefined
  defaultCollapsedCategory?: boolean | undefined
  suggestionArray?: Suggestion[] | undefined
  /** Articles that belong together. */
  subCategories?: ArticleGroup[] | undefined
  topRibbonArray?: Suggestion[] | undefined
  showDynamicCategory?: boolean | undefined
}

export interface Suggestion {
  id: string
  icon?: IconDescriptor | undefined
  /** Texts may hold markup. */
  strings: { title?: string | undefined; body?: string | undefined; performed_caption?: string | undefined }
  severity: Severity
  /** "promotion" marks an offer; all others are advice. */
  type?: string | undefined
  tags?: string[] | undefined
  imageUrl?: string | undefined
  actions: ActionControl[]
  /** The customer has followed it. */
  isDone?: boolean | undefined
  askForFeedback?: boolean | undefined
  /** Offers its actions again once it is done. */
  alwaysShowActions?: boolean | undefined
  defaultExpanded?: boolean | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DiagnosticsSmartSuggestions: DiagnosticsSmartSuggestionsView
  }
}
