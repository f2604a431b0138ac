import type { ActionState, ChartType, HealthcheckViewPart, PanelExpansion, Severity } from '#shared'
import type { ActionControl } from '../common/action-control.ts'
import type { IconDescriptor } from '../common/icon.ts'

/** How the phone is, by category, and what the customer can do about it. Each flavour reads the members that it shows. */
export interface HealthcheckView {
  input: {
    categories: HealthCategory[]
    recommendations?: HealthRecommendation[] | undefined
    /** The ways on. Most pages show those that suit them. */
    navigationOptions?: NavigationOption[] | undefined
    strings: HealthcheckCaptions
    /** `warning` marks what is in trouble. */
    icons?: Record<string, IconDescriptor | undefined> | undefined
    startView?: HealthcheckViewPart | undefined
    /** The pages that stood open when the customer left, bottom first. */
    historyViews?: HealthcheckPage[] | undefined
    /** False leaves Back to what lies over the view; otherwise Back leads from page to page. */
    hijackListener?: boolean | undefined
    controlPanel?: ActionControl[] | undefined
    userAccounts?: ActionControl[] | undefined
    print?: ActionControl | undefined
    share?: ActionControl | undefined
  }
  result: HealthcheckNavigationResult | undefined
  events: {
    refresh: void
    /** A record for the journey's log. */
    logInfo: { type: string; data: object }
    /** Something was pressed that the flow has described. The flow goes by the id alone. */
    userAction: { actionId: string; recommendationId?: string; typeData?: object }
    actionSelected: { categoryId: string }
    recommendationsAction: { category: string; action: `${PanelExpansion}` }
  }
}

export interface HealthcheckNavigationResult {
  /** "back" and "cancel" besides the ids of the options. */
  navigationButtonSelected: { id: string; stateViews?: HealthcheckPage[] }
}

export interface HealthcheckPage {
  view: `${HealthcheckViewPart}`
  /** The category that the page is about. */
  viewData: { id: string } | null
}

/** Titles and texts may hold markup. */
export interface HealthCategory {
  id?: string | undefined
  title: string
  description?: string | undefined
  icon?: IconDescriptor | undefined
  /** Its values were read. */
  isUpdated: boolean
  panels: HealthPanel[]
  actionButtonCaption?: string | undefined
}

export interface HealthPanel {
  id: string
  name: string
  valueList?: HealthValue[] | undefined
  charts?: HealthChart[] | undefined
}

export interface HealthValue {
  id: string
  /** What it is a value of. */
  label?: string | undefined
  value: string
  rawValue?: unknown
  severity?: Severity | undefined
  icon?: IconDescriptor | undefined
}

export interface HealthChart {
  id: string
  type: ChartType
  data: { labels?: string[] | undefined; datasets?: { data: number[]; backgroundColor?: string[] | undefined }[] }
  options: {
    severity?: Severity | undefined
    icon?: IconDescriptor[] | undefined
    showLegend?: boolean | undefined
    isStacked?: boolean | undefined
  }
  /** Of a gauge: what it shows, and of what. */
  overallValue?: string | undefined
  label?: string | undefined
  rawValue?: unknown
}

export interface HealthRecommendation {
  id: string
  categoryId?: string | undefined
  strings: { title: string; body: string }
  severity: Severity
  icon?: IconDescriptor | undefined
  isDone: boolean
  actions: HealthAction[]
}

export interface HealthAction {
  id: string
  strings: { caption: string }
  state?: ActionState | undefined
  icon?: IconDescriptor | undefined
  typeData?: object | undefined
  /** It changes nothing on the phone. */
  isQuiet?: boolean | undefined
  /** The phone is at it. */
  isBusy?: boolean | undefined
}

export interface NavigationOption {
  id: string
  variant?: 'contained' | 'outlined' | 'text' | undefined
  state?: ActionState | undefined
  strings?: { caption?: string | undefined } | undefined
  icon?: IconDescriptor | undefined
}

export type HealthcheckCaptions = Partial<
  Record<
    | 'title'
    | 'categories_title'
    | 'healthcheck_main_category_wrapper_aria_label'
    | 'recommendation_button_caption'
    | 'category_tile_get_all_insights_caption'
    | 'severity_success_caption'
    | 'severity_warning_caption'
    | 'severity_error_caption'
    | 'general_recommendation_title'
    | 'gauges_container_aria_label_text'
    | 'recommendations_title'
    | 'no_recommendations_title'
    | 'recommendations_all_done_label'
    | 'control_panel_title'
    | 'user_accounts_title'
    | 'show_more_text'
    | 'show_less_text',
    string
  >
>

declare module '../catalogue.ts' {
  interface ViewContracts {
    Healthcheck: HealthcheckView
  }
}
