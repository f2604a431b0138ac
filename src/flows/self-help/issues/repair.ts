import { CancellationError, type FlowProcedure } from '#engine'
import { SmartSearchAction } from '#shared'
import { findHookFlow } from '../../flow-registry.ts'
import type { JourneyNotifications, ShellEvents } from '../../journey.ts'
import { type BackStages, journeyPassage, tellOfFailure } from '../../toolkit/index.ts'
import { type IssueDrivenToolkit, IssueFlowCode, type IssueFlowResult } from './issue-flow-input.ts'
import type { Issue } from './known-issues.ts'
import { type Search, smartSearchFlow } from './smart-search-flow.ts'

const { events } = journeyPassage

/** The ways from what the customer says to the journey that mends it. */
export function createRepairs(toolkit: IssueDrivenToolkit, stages: BackStages) {
  const { action, input } = toolkit
  const { channel, device, logger, repairVariants } = input

  /** Runs a journey over the choice. One that fails is explained, and came to nothing. */
  async function run<Input, Output>(
    find: () => Promise<FlowProcedure<Input, Output, ShellEvents, JourneyNotifications>>,
    given: Input,
  ): Promise<Output | undefined> {
    try {
      return await stages.run(await action(find()), given, { events })
    } catch (error) {
      if (!(error instanceof CancellationError)) await stages.run(tellOfFailure, { error })
      return undefined
    }
  }

  async function repair(variantId = '', issue?: Issue, selectedChip?: string): Promise<IssueFlowResult> {
    const diagnosticsOverride = issue && { issue }
    const given = { device, channel, logger, variantId, diagnosticsOverride, selectedChip }
    const result = await run(() => findHookFlow('repairReturn'), given)
    const { action: end, isSummary } = result ?? {}
    return { code: end === 'continue' ? IssueFlowCode.Continue : IssueFlowCode.End, isSummary }
  }

  const repairs = {
    ofIssue: (issue: Issue, label?: string) => repair(repairVariants.issueSelectionRepairVariantId, issue, label),

    /** Tests the whole phone. */
    async ofAll(label?: string): Promise<IssueFlowResult> {
      const variantId = repairVariants.actionsMap[SmartSearchAction.RunFullDiagnostics]
      if (!variantId) throw new Error('Invalid variant for repair return flow')
      return repair(variantId, undefined, label)
    },

    /** Lets the customer look for the issue. They can do so again when they come back from it. */
    async ofWhatIsFound(searched?: Search): Promise<IssueFlowResult> {
      const { data } = (await run(async () => smartSearchFlow, { device, logger, searched })) ?? {}
      if (data?.variant === SmartSearchAction.BackHome) return { code: IssueFlowCode.End, isBackHome: true }
      const result = data?.issue
        ? await repairs.ofIssue(data.issue)
        : data?.variant === SmartSearchAction.RunFullDiagnostics && (await repairs.ofAll())
      if (!result) return { code: IssueFlowCode.Cancel }
      return isOver(result) ? result : repairs.ofWhatIsFound(data?.searched)
    },
  }
  return repairs
}

/** Otherwise the customer left before there was anything to see, and chooses again. */
export function isOver({ code, isSummary, isBackHome }: IssueFlowResult): boolean {
  return code === IssueFlowCode.Continue || isSummary === true || isBackHome === true
}
