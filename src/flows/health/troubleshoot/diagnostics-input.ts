import type { DiagnosticsFlowInput } from '../../diagnostics/diagnostics-input.ts'
import type { TroubleshootVariant } from './troubleshoot-document.ts'
import type { TroubleshootFlowInput } from './troubleshoot-input.ts'

/** What the variant, and whoever starts the journey, want of the tests. */
export function diagnosticsInput(
  { journeyOverrides: overrides, ...variant }: TroubleshootVariant,
  {
    diagnosticsOverride,
    removeDiagnosticsTests: removed = [],
    noFramework,
    lastFlow,
    selectedChip,
  }: TroubleshootFlowInput,
): DiagnosticsFlowInput {
  const issue = diagnosticsOverride?.issue
  const chosen = (own: string[] | undefined, others: string[] | undefined) => (own?.length ? own : others)
  const tests = chosen(issue?.tests, diagnosticsOverride?.tests ?? overrides.diagnosticsTests)
  const input = {
    noFramework,
    selectedChip,
    lastFlow: lastFlow && !overrides.showTimeline,
    separateSuggestions: variant.separateSuggestions,
    finishDiagnosticsOnDone: variant.finishDiagnosticsOnDone,
    overrideAutoRunTest: overrides.autoExecuteTests,
    overrideTests: tests?.filter(id => !removed.includes(id)),
    diagnosticsTests: overrides.diagnosticsTests,
    overrideSuggestions: chosen(issue?.suggestions, overrides.diagnosticsSuggestions),
    allSuggestions: overrides.diagnosticsSuggestions,
    overrideCategories: overrides.diagnosticsCategories,
    skipSuggestions: overrides.diagnosticsSkipSuggestions,
    hideRetestButton: overrides.diagnosticsHideRetestButton,
    showContinueButton: overrides.diagnosticsShowContinueButton,
    showFinishButton: overrides.diagnosticsShowFinishButton,
    showBackButtonResultsScreen: overrides.diagnosticShowBackButtonResultsScreen,
    showBackButtonRunningTestsScreen: overrides.diagnosticsShowBackButtonRunningTestsScreen,
    strings: overrides.diagnosticsStrings,
    flowHooks: overrides.flowHooks,
    suggestionsOnly: overrides.suggestionsOnly,
    preDiagnosticsVariantId: overrides.preDiagnosticsVariantId,
    overrideSmartSuggestionsActions: overrides.overrideSmartSuggestionsActions,
  }
  return Object.fromEntries(Object.entries(input).filter(([, value]) => value !== undefined))
}
