import type { Sent } from '#contracts'
import type { ChipSelectionView } from '#contracts/guides'
import { packageVersion, SearchMode, SmartSearchAction } from '#shared'
import {
  createBackStages,
  createPreloaderHelper,
  createServiceCalls,
  defineReporter,
  record,
  runWithin,
} from '../../toolkit/index.ts'
import { categorySelectionInput, issueSelectionInput } from './chip-selection.ts'
import { type IssueDrivenToolkit, IssueFlowCode, type IssueFlowResult } from './issue-flow-input.ts'
import { createKnownIssues } from './known-issues.ts'
import { createRepairs, isOver } from './repair.ts'

const createIssueDrivenReporter = defineReporter('issueDrivenSessionGuid', {
  logIssueDrivenStart: record('issue_driven_start'),
  logIssueDrivenEnd: record('issue_driven_end', (exitCode: 'Success' | 'Canceled') => ({ exitCode })),
  issueDrivenCategorySelected: record('issue_driven_category_selected', (id: string) => ({ id })),
  issueDrivenIssueSelected: record('issue_driven_issue_selected', (issueTitle: string) => ({ issueTitle })),
  searchSelected: record('search_start'),
})

/** What it says where the document has no words for it. */
const plainWords = {
  issues_not_loaded_description: "We couldn't load the list of issues. ${checkConnection}$",
}

/**
 * The customer says what the trouble is about, then which it is, and the repair journey takes it from there. Whoever leaves
 * that early chooses again. Answers nothing when the customer went back from the first page.
 */
export async function issueDrivenFlow(toolkit: IssueDrivenToolkit): Promise<IssueFlowResult | undefined> {
  const { action, event, input, signal, strings, tx, view, views } = toolkit
  const { categorySelection, subCategorySelection } = input.configStrings
  strings({ english: plainWords })
  strings(input.storeStrings)
  const reporter = createIssueDrivenReporter(input.logger, signal)
  const stages = createBackStages(toolkit)
  const repairs = createRepairs(toolkit, stages)
  const known = createKnownIssues(input.device)
  const call = createServiceCalls(toolkit)
  reporter.logIssueDrivenStart()
  createPreloaderHelper(toolkit).show()

  const result = await chooseCategory()
  if (result) reporter.logIssueDrivenEnd(result.code === IssueFlowCode.Cancel ? 'Canceled' : 'Success')
  return result

  async function chooseCategory(): Promise<IssueFlowResult | undefined> {
    const labels = await load(known.labels)
    if (!labels) return undefined
    for (;;) {
      showHeader(categorySelection.appBarTitle)
      const label = await choose(categorySelectionInput(labels, toolkit))
      if (label === undefined) return undefined
      const aside = await goAside(label)
      if (aside) {
        if (isOver(aside)) return aside
        continue
      }
      reporter.issueDrivenCategorySelected(label)
      const end = await chooseIssue(label)
      if (end) return end
    }
  }

  /** Answers nothing when the customer wants to choose another category. */
  async function chooseIssue(label: string): Promise<IssueFlowResult | undefined> {
    const issues = await load(() => known.withLabel(label))
    if (!issues) return undefined
    const [only, ...others] = issues
    for (;;) {
      showHeader(subCategorySelection.appBarTitle)
      const isOnly = only && others.length === 0
      const chosen = isOnly ? only.id : await choose(issueSelectionInput(label, issues, toolkit))
      if (chosen === undefined) return undefined
      const issue = issues.find(({ id }) => id === chosen)
      if (issue) reporter.issueDrivenIssueSelected(issue.title)
      const end = issue ? await repairs.ofIssue(issue, label) : await goAside(chosen, label)
      if (end && isOver(end)) {
        if (issue) return { code: IssueFlowCode.End }
        return end.code === IssueFlowCode.Continue ? undefined : end
      }
      if (isOnly) return undefined
    }
  }

  /** Journeys that ran meanwhile leave a header of their own. */
  function showHeader(title = ''): void {
    event('setAppTitle', { title: tx(title) })
    event('toggleAppBarBackButton', { show: true })
  }

  /** Takes a way past the choice, if that is what was chosen. */
  async function goAside(chosen: string, label?: string): Promise<IssueFlowResult | undefined> {
    if (chosen === SmartSearchAction.RunFullDiagnostics) return repairs.ofAll(label)
    if (chosen !== SearchMode.Search && chosen !== SearchMode.SearchChip) return undefined
    reporter.searchSelected()
    return repairs.ofWhatIsFound()
  }

  /** Answers nothing when the customer goes back. */
  async function choose(page: Sent<ChipSelectionView['input']>): Promise<string | undefined> {
    const shown = view(0, views.ChipSelection, page)
    const answer = await action(Promise.race([shown, stages.back(shown.signal)]))
    return answer === 'back' ? undefined : answer?.optionSelected
  }

  /** Answers nothing when the customer gives up waiting. */
  async function load<Value>(request: () => Promise<Value>): Promise<Value | undefined> {
    const loading = new AbortController()
    const left = stages.back(loading.signal).then(() => undefined)
    const mend = () => connect(loading.signal)
    const options = { signal: loading.signal, mend, describe: () => 'issues_not_loaded_description' }
    const value = await action(Promise.race([left, call(request, options).catch(() => undefined)]))
    loading.abort()
    return value
  }

  /** A phone without a connection is helped to get one: that may be the very issue. Answers whether it came of it. */
  async function connect(signal: AbortSignal): Promise<boolean> {
    const { device, logger } = input
    const { connectivityTroubleshootingFlow, isConnected } = await import(
      '../../home/connectivity/connectivity-troubleshooting-flow.ts'
    )
    if (await isConnected(device)) return false
    const passage = { events: ['toggleDeviceInfoPanel'], notifications: [], signal } as const
    await runWithin(toolkit, connectivityTroubleshootingFlow, { version: packageVersion, device, logger }, passage)
    return isConnected(device)
  }
}
