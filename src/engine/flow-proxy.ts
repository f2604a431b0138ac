import { deferred, whenAborted } from '#shared'
import { type ActionPromise, CancellationError, callSafely } from './cancellation.ts'
import { Listeners } from './listeners.ts'
import type {
  EngineToolkit,
  FlowOptions,
  FlowProcedure,
  FlowToolkit,
  SendEvent,
  StartFlow,
  StepHandler,
} from './toolkit.ts'

export enum FlowRoutingEntryType {
  Step,
  Back,
}

interface StepEntry {
  type: FlowRoutingEntryType.Step
  handler: StepHandler<unknown>
  name?: string | undefined
  onResolved: (outcome: Outcome) => void
  /** Its promise is settled: later runs are for the customer alone. */
  isResolved: boolean
}

interface BackEntry {
  type: FlowRoutingEntryType.Back
  id?: string | undefined
}

type Outcome = { value: unknown } | { error: unknown }

/** How `back` stops a running step: end the route, or go on from the back point that was set. */
type Interruption = 'stop' | 'continue'

/**
 * The handle of one running flow: awaited for its result, listened to for its events, notified and cancelled.
 * Inside, it runs the procedure and walks the flow's route of steps and back points.
 *
 * A flow ends once: with its result, with an error, cancelled, or with its back output when the customer goes back beyond
 * its first page. Where it did not end by itself, its cancel callbacks come first. Then its children end, and its signal
 * aborts. What it says until then is heard, and nothing after that.
 *
 * Like a view's handle it can be awaited, so an async function must not return one.
 */
export class FlowProxy<Output = unknown, Events extends object = object, Notifications extends object = object>
  implements PromiseLike<Output | undefined>
{
  private readonly ending = new AbortController()
  /** Aborts when the flow is over, however it ended. */
  readonly signal = this.ending.signal
  /** The flow ended with an error of its own. */
  hasFailed = false
  private readonly outcome = deferred<Output | undefined>()
  private isAwaited = false
  private isHeard = true
  private readonly cancellation = new AbortController()
  private readonly notificationListeners = new Listeners<Notifications>()
  private readonly eventListeners = new Listeners<Events>()
  private readonly childFlows = new Set<{ cancel(): void }>()

  private readonly flowRoute: (StepEntry | BackEntry)[] = []
  private flowRouteRunning = false
  /** The entry being run, or one past the last one run; -1 before the first. */
  private flowRouteCurrentEntryIndex = -1
  /** Interrupts the running step; absent while none runs. */
  private flowRouteContinuePromiseResolver: ((interruption: Interruption) => void) | undefined
  /** Aborts when the running step is interrupted. */
  private stepInterruption = new AbortController()
  private backOutput: unknown

  readonly flowProcedure: FlowProcedure<unknown, Output, Events, Notifications>

  constructor(
    flowProcedure: FlowProcedure<never, Output, Events, Notifications>,
    readonly toolkit: EngineToolkit,
    readonly input: unknown,
    readonly state: Record<string, unknown>,
    { autoStart = true, signal }: FlowOptions = {},
  ) {
    // The toolkit that the procedure gets carries `input` as it was given to this handle.
    this.flowProcedure = flowProcedure as FlowProcedure<unknown, Output, Events, Notifications>
    this.outcome.promise.catch(() => {})
    if (signal) {
      const forget = whenAborted(signal, this.cancel)
      whenAborted(this.signal, forget)
    }
    if (autoStart) this.start()
  }

  // biome-ignore lint/suspicious/noThenProperty: awaiting the handle is how a flow waits for its child
  then<A = Output | undefined, B = never>(
    onfulfilled?: ((value: Output | undefined) => A | PromiseLike<A>) | null,
    onrejected?: ((reason: unknown) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    this.isAwaited = true
    return this.outcome.promise.then(onfulfilled, onrejected)
  }

  catch<B = never>(onrejected: (reason: unknown) => B | PromiseLike<B>): Promise<Output | undefined | B> {
    return this.then(undefined, onrejected)
  }

  finally(onfinally: () => void): Promise<Output | undefined> {
    return this.then().finally(onfinally)
  }

  /** Runs the procedure. Called once, and only for a flow created with `autoStart` false. */
  readonly start = (): void => {
    if (!this.signal.aborted) void this.executeFlowProc()
  }

  readonly on = this.eventListeners.registerEventListener
  readonly off = this.eventListeners.removeEventListener
  readonly addGlobalEventListener = this.eventListeners.addGlobalEventListener
  readonly removeGlobalEventListener = this.eventListeners.removeGlobalEventListener
  /** Sends a notification down into the flow. */
  readonly notify = this.notificationListeners.dispatchEvent
  /** Whether the flow would hear such a notification. */
  readonly listensTo = this.notificationListeners.hasListener

  /** Runs the callback when the flow is cancelled or ended by `back`, or at once if it was. Answers how to call that off. */
  readonly onCanceled = (callback: () => void): (() => void) =>
    whenAborted(this.cancellation.signal, () => callSafely(callback))

  readonly cancel = (): void => {
    // A cancel callback may ask for what is going on already.
    if (this.cancellation.signal.aborted) return
    this.doCancelFlow()
    this.end({ error: new CancellationError() })
  }

  private doCancelFlow(): void {
    this.cancellation.abort()
    this.cancelChildFlows()
  }

  readonly cancelChildFlows = (): void => {
    for (const child of this.childFlows) child.cancel()
  }

  private async executeFlowProc(): Promise<void> {
    this.end(await settle(() => this.flowProcedure(this.procedureToolkit())))
  }

  /** Ends the flow; the first end is final. */
  private end(outcome: Outcome): void {
    if (this.signal.aborted) return
    this.cancelChildFlows()
    if ('error' in outcome) this.fail(outcome.error)
    else this.outcome.resolve(outcome.value as Output)
    this.ending.abort()
    this.isHeard = false
  }

  private fail(error: unknown): void {
    this.hasFailed = !(error instanceof CancellationError)
    this.outcome.reject(error)
    // Whoever started the flow may be about to wait for it.
    if (this.hasFailed) setTimeout(() => this.isAwaited || console.error(error))
  }

  private procedureToolkit(): FlowToolkit<unknown, Events, Notifications> {
    return {
      ...this.toolkit,
      flow: this.hookFlowFunction(this.toolkit.flow),
      input: this.input,
      state: this.state,
      signal: this.signal,
      event: ((name, ...data) => {
        if (this.isHeard) this.eventListeners.dispatchEvent(name, ...data)
      }) as SendEvent<Events>,
      on: this.notificationListeners.registerEventListener,
      off: this.notificationListeners.removeEventListener,
      action: this.action,
      cancel: this.cancel,
      onCanceled: this.onCanceled,
      step: this.step,
      backPoint: this.backPoint,
      backOutput: this.setBackOutput,
      back: this.back,
    }
  }

  /** Keeps track of the children, so that they end with this flow. One started after that end is cancelled at once. */
  private hookFlowFunction(startFlow: StartFlow): StartFlow {
    return ((procedure: FlowProcedure, input: undefined, viewParent, options: FlowOptions = {}) => {
      const child = startFlow(procedure, input, viewParent, this.signal.aborted ? { autoStart: false } : options)
      if (this.signal.aborted) child.cancel()
      this.childFlows.add(child)
      whenAborted(child.signal, () => this.childFlows.delete(child))
      return child
    }) as StartFlow
  }

  private readonly setBackOutput = (value: unknown): void => {
    this.backOutput = value
  }

  private readonly action = <T>(promise: PromiseLike<T>, signal = this.stepInterruption.signal): ActionPromise<T> => {
    const { promise: wait, resolve, reject } = deferred<T>()
    const leaving: (() => void)[] = []
    let isPending = true
    /** Whether the code behind the wait may go on: that of cancelled work never does. */
    const finish = (): boolean => {
      const goesOn = isPending && !this.signal.aborted
      isPending = false
      for (const leave of leaving.splice(0)) leave()
      return goesOn
    }
    const action: ActionPromise<T> = Object.assign(wait, {
      cancel: () => void finish(),
      onCanceled: (callback: () => void) => {
        leaving.push(this.onCanceled(callback))
        return action
      },
    })
    promise.then(
      value => finish() && resolve(value),
      error => finish() && reject(error),
    )
    leaving.push(whenAborted(signal, action.cancel))
    return action
  }

  private readonly step = <T>(handler: StepHandler<T>, name?: string): Promise<T> => {
    const { promise, resolve, reject } = deferred<T>()
    if (this.signal.aborted) return promise
    const onResolved = (outcome: Outcome) => ('error' in outcome ? reject(outcome.error) : resolve(outcome.value as T))
    this.flowRoute.push({ type: FlowRoutingEntryType.Step, handler, name, onResolved, isResolved: false })
    void this.startFlowRoute()
    return promise
  }

  private readonly backPoint = (id?: string): void => {
    if (id && this.findBackPoint(id) >= 0) throw new Error('backPoint() was called with id that already exists')
    this.flowRoute.push({ type: FlowRoutingEntryType.Back, id })
  }

  private readonly back = (id?: string): void => {
    const target = id ? this.findBackPoint(id) : this.previousPage()
    if (id && target < 0) throw new Error("called back() with id, but couldn't find this back-point")

    const interrupt = this.flowRouteContinuePromiseResolver
    this.flowRouteCurrentEntryIndex = target
    if (target >= 0) {
      interrupt?.('continue')
      void this.startFlowRoute()
      return
    }
    interrupt?.('stop')
    this.doCancelFlow()
    this.end({ value: this.backOutput })
  }

  private findBackPoint(id: string): number {
    return this.flowRoute.findIndex(entry => entry.type === FlowRoutingEntryType.Back && entry.id === id)
  }

  /** The back point before the one that opened the current page, or -1. */
  private previousPage(): number {
    const isBack = (entry: StepEntry | BackEntry) => entry.type === FlowRoutingEntryType.Back
    const thisPage = this.flowRoute.slice(0, Math.max(this.flowRouteCurrentEntryIndex, 0)).findLastIndex(isBack)
    return this.flowRoute.slice(0, Math.max(thisPage, 0)).findLastIndex(isBack)
  }

  /** Runs the entries from the current one on, one at a time, as long as the flow goes on. */
  private async startFlowRoute(): Promise<void> {
    if (this.flowRouteRunning || this.signal.aborted) return
    this.flowRouteRunning = true
    if (this.flowRouteCurrentEntryIndex === -1) this.flowRouteCurrentEntryIndex = 0

    let entry = this.flowRoute[this.flowRouteCurrentEntryIndex]
    while (entry && !this.signal.aborted) {
      if (entry.type === FlowRoutingEntryType.Step && (await this.runStep(entry)) === 'stop') break
      this.flowRouteCurrentEntryIndex += 1
      entry = this.flowRoute[this.flowRouteCurrentEntryIndex]
    }
    this.flowRouteRunning = false
    this.stepInterruption = new AbortController()
  }

  private async runStep(entry: StepEntry): Promise<Interruption | undefined> {
    const run = new AbortController()
    const waits = new AbortController()
    this.stepInterruption = waits
    let interruption: Interruption | undefined
    const interrupted = new Promise<void>(resolve => {
      this.flowRouteContinuePromiseResolver = kind => {
        interruption = kind
        waits.abort()
        run.abort()
        resolve()
      }
    })
    const forget = whenAborted(this.signal, () => run.abort())

    const outcome = await Promise.race([interrupted, settle(() => entry.handler(run.signal))])
    this.flowRouteContinuePromiseResolver = undefined
    // An interruption wins even over a result that came first, as when a handler calls `back` and returns.
    if (outcome && !interruption) this.resolveStep(entry, outcome)
    forget()
    run.abort()
    return interruption
  }

  /** The first result counts. An error of a later run would reach nobody, so it ends the flow. */
  private resolveStep(entry: StepEntry, outcome: Outcome): void {
    if (entry.isResolved && 'error' in outcome) this.end(outcome)
    entry.isResolved = true
    entry.onResolved(outcome)
  }
}

async function settle(handler: () => unknown): Promise<Outcome> {
  try {
    return { value: await handler() }
  } catch (error) {
    return { error }
  }
}
