import type { EligibilityDecision } from '../../eligibility/eligibility-decision.ts'
import type { NamedFlow } from '../../flow-registry.ts'
import { callsOff, createFlowHooksRunner, endsQuestions, type HookFlowInput } from '../../hooks/hooks-runner.ts'
import type { HomePass } from '../shell/home-pass.ts'
import type { Launch } from './launch-journey.ts'

/** Runs the hooks of one side of a journey, one after another, and keeps their results by flow name. */
export async function runJourneyHooks(
  pass: HomePass,
  {
    bar,
    flowName,
    hooks,
    logger,
    signal,
  }: Pick<Launch, 'bar' | 'flowName' | 'hooks' | 'logger'> & { signal: AbortSignal },
  side: 'beforeHooks' | 'afterHooks',
  decision: EligibilityDecision,
): Promise<void> {
  const { home, provider, running, view } = pass
  const { device, document, isRestarted, toolkit } = home
  const flowInput = { device, logger, decision, provider, isRestarted }
  const runner = createFlowHooksRunner(document.journeys ?? [], { provider })
  const ending = await runner.runHooks(runner[side]({ flowName, flowInput, hooks }), {
    wait: work => pass.wait(work),
    start,
    endsRow: side === 'beforeHooks' ? endsQuestions : undefined,
  })
  forgetTitle()
  if (callsOff(ending)) pass.launches.callOff()

  function start(hook: NamedFlow, input: HookFlowInput): PromiseLike<unknown> {
    const flow = toolkit.flow(hook, input, view, { autoStart: false, closesOnFailure: true, signal })
    pass.answerShellEvents(flow, bar, { isHook: true })
    flow.on('handleBackButtonByChildren', data => flow.notify('handleBackButtonByChildren', data))
    running.add(flow)
    pass.aboveJourneys.add(flow)
    forgetTitle()
    flow.start()
    return flow
  }

  /** Whatever comes next is there under its own title, or the journey's. */
  function forgetTitle(): void {
    delete bar.setAppTitle
    pass.showBar()
  }
}
