import { apiRoot } from '#device'
import { DockyraExitCode, FlowExitCode } from '#shared'
import { createFlowHooksRunner } from '../../hooks/hooks-runner.ts'
import { createEligibilityDecision } from '../../trade-in/eligibility/eligibility-decision.ts'
import type { Home, HomeFlowResult } from '../shell/home.ts'
import type { HomeEnding } from '../shell/home-pass.ts'

/** Runs what the document has before the first home screen. A flow that closes there closes the app. */
export async function runPreHooks({ device, document, reporter, toolkit }: Home): Promise<HomeFlowResult | undefined> {
  const runner = createFlowHooksRunner([], true, document.hooks)
  const input = {
    device,
    logger: reporter.logger,
    channel: document.channel,
    vantrel: apiRoot,
    decision: await createEligibilityDecision(device),
  }
  const results = await runner.startHook(toolkit.flow, { hookName: 'mobileDockyraPreHook', input })
  const last = results?.at(-1) as HomeEnding
  if (!last?.closeClicked && last?.exitCode !== FlowExitCode.Close) return undefined
  return { payload: last, exitCode: DockyraExitCode.Quit }
}
