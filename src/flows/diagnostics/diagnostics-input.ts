import type { AutoLaunchFlow } from '../journey.ts'
import type { DiagnosticsConfiguration } from './diagnostics-document.ts'
import type { TestConclusion } from './results/results-collector.ts'

/** What a journey configures for its diagnostics, besides what every journey is given. */
export interface DiagnosticsFlowInput {
  /** By platform, whether tests run without the framework being started on the phone. */
  noFramework?: { ios?: boolean; android?: boolean }
  /** Lists of flows by name; "afterDiagnosticsTest" runs before the suggestions. */
  flowHooks?: { name: string; action: { flowName: string; flowInput?: Record<string, unknown> }[] }[]
  lastFlow?: boolean
  /** Runs every test without asking which. */
  autoRunTests?: boolean
  /** The same, over whatever else says so. */
  overrideAutoRunTest?: boolean
  /** Only these tests, categories and suggestions, by their ids. */
  overrideTests?: string[]
  overrideCategories?: string[]
  overrideSuggestions?: string[]
  /** What a full run offers that is asked for afterwards. */
  diagnosticsTests?: string[]
  allSuggestions?: string[]
  overrideSmartSuggestionsActions?: { id: string; strings?: { caption?: string } }[]
  /** Shows critical suggestions first, the others after "continue". */
  separateSuggestions?: boolean
  /** Ends with the suggestions, without another look at the summary. */
  finishDiagnosticsOnDone?: boolean
  skipSuggestions?: boolean
  /** Shows what can be done about the results of an earlier run. */
  suggestionsOnly?: boolean
  exitOnTestResults?: boolean
  /** "category/<id>" opens that category after the run. */
  autoLaunchFlow?: AutoLaunchFlow & { path?: string }
  preDiagnosticsVariantId?: string
  /** What the customer chose on the way here. */
  selectedChip?: string
  showBackButtonResultsScreen?: boolean
  showBackButtonRunningTestsScreen?: boolean
  showContinueButton?: boolean
  showFinishButton?: boolean
  hideRetestButton?: boolean
  strings?: DiagnosticsConfiguration['strings']
}

/** How each category came out, by its id: its gravest suggestion, and all of them. */
export type CategoryStatus = Record<string, { status: string; details: string[] }>

/** What the customer wants next, if they said so. */
interface WayOn {
  /** They are done, and so is the journey. */
  finish?: boolean
}

export type DiagnosticsFlowResult =
  | { testsResults: TestConclusion[]; summary: CategoryStatus[]; next: WayOn }
  /** The customer went back, or there was nothing to see. */
  | { nextAction: 'exit'; next: WayOn; summary?: undefined; data?: null }
