import type { Device } from '#device'
import { EligibilityResult } from '#shared'
import type { BackStages } from '../../back-stages.ts'
import type { JourneyHooks } from '../../hooks/hook-document.ts'
import { createFlowHooksRunner, type HookFlowInput, keepHookResult } from '../../hooks/hooks-runner.ts'
import type { FlowInput, JourneyToolkit } from '../../journey.ts'
import { wholeJourneyPassage } from '../../run-within.ts'
import type { TradeinDocument } from './tradein-document.ts'
import { TradeinStatus, TradeinSummaryAction } from './tradein-words.ts'

interface HookSurroundings {
  toolkit: JourneyToolkit<FlowInput>
  stages: BackStages
  hooks: JourneyHooks
  document: TradeinDocument
  device: Device | undefined
  /** What the check of the phone has read as its IMEI. */
  imei: string | undefined
}

/** Has the hooks before an offer see what has come out so far. */
export function keepVerdict({ provider }: Pick<FlowInput, 'provider'>, passed: boolean): void {
  const { Eligible, Ineligible } = EligibilityResult
  const result = { data: { eligibility: passed ? Eligible : Ineligible }, exitCode: TradeinStatus.Success }
  provider.main = Object.assign(result, { action: TradeinSummaryAction.Continue })
}

/** Runs the flows of one side of an offer. Answers whether one of them found the phone ineligible, where that ends them. */
export async function runSummaryHooks(
  { toolkit, stages, hooks, document, device, imei }: HookSurroundings,
  side: 'beforeHooks' | 'afterHooks',
  { stopsIfIneligible, onDeviceRemoval }: { stopsIfIneligible?: boolean | undefined; onDeviceRemoval?(): void } = {},
): Promise<boolean> {
  const { input } = toolkit
  const { decision, logger, provider } = input
  const journey = { handlerData: { flow: 'tradein' }, hooks }
  const runner = createFlowHooksRunner([journey], true, [], provider)
  const flowInput = { device, logger, vantrelLogger: logger, decision, provider, isRestarted: false, imei }
  const prompts = {
    getPromptData(strings: (texts: TradeinDocument['strings']) => void) {
      strings(document.strings)
      return document.prompts
    },
  }
  const own = side === 'afterHooks' ? { ...flowInput, ...prompts } : flowInput
  const prepared = runner[side]({ flowName: 'tradein', flowInput: own })
  for (let next = await toolkit.action(prepared.next()); !next.done; next = await toolkit.action(prepared.next())) {
    const { fn, fnInput } = next.value
    const result = await stages.run(fn, fnInput as HookFlowInput, {
      ...wholeJourneyPassage,
      prepare: child => child.on('deviceRemoval' as never, () => onDeviceRemoval?.()),
    })
    keepHookResult(provider, fnInput.flowName, result)
    if (stopsIfIneligible && Object(result).eligible === false) return true
  }
  return false
}
