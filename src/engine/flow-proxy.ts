import { deferred } from '#shared'
import { type ActionPromise, CancellationError } from './cancellation.ts'
import { callSafely, Listeners } from './listeners.ts'
import type { EngineToolkit, FlowOptions, FlowProcedure, FlowToolkit, StartFlow } from './toolkit.ts'

export enum FlowRoutingEntryType {
  Step,
  Back,
}

interface StepEntry {
  type: FlowRoutingEntryType.Step
  handler: () => unknown
  name?: string | undefined
  onResolved: (outcome: Outcome) => void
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
 * Like a view's handle it can be awaited, so an async function must not return one.
 */
export class FlowProxy<Output = unknown, Events extends object = object, Notifications extends object = object>
  implements PromiseLike<Output>
{
  private readonly outcome: Promise<Output>
  /** Settle the flow; the first settlement is final. */
  private readonly resolve: (output: unknown) => void
  private readonly reject: (error: unknown) => void
  private settled = false
  private readonly notificationListeners = new Listeners<Notifications>()
  private readonly eventListeners = new Listeners<Events>()
  private readonly cancellationPromise: Promise<CancellationError>
  private readonly cancellationPromiseEmitters: (() => void)[] = []
  private readonly doCancelFlow: () => void
  private readonly childFlows: { cancel(): void }[] = []

  private readonly flowRoute: (StepEntry | BackEntry)[] = []
  private flowRouteRunning = false
  /** The entry being run, or one past the last one run; -1 before the first. */
  private flowRouteCurrentEntryIndex = -1
  /** Interrupts the running step; absent while none runs. */
  private flowRouteContinuePromiseResolver: ((interruption: Interruption) => void) | undefined
  private currentStepActions: ActionPromise<unknown>[] = []
  private backOutput: unknown

  readonly flowProcedure: FlowProcedure<unknown, Output, Events, Notifications>

  constructor(
    flowProcedure: FlowProcedure<never, Output, Events, Notifications>,
    readonly toolkit: EngineToolkit,
    readonly input: unknown,
    readonly state: Record<string, unknown>,
    { autoStart = true }: FlowOptions = {},
  ) {
    // The toolkit that the procedure gets carries `input` as it was given to this handle.
    this.flowProcedure = flowProcedure as FlowProcedure<unknown, Output, Events, Notifications>
    const { promise, resolve, reject } = deferred<Output>()
    this.outcome = promise
    this.resolve = output => {
      this.settled = true
      resolve(output as Output)
    }
    this.reject = error => {
      this.settled = true
      reject(error)
    }
    const cancellation = deferred<CancellationError>()
    this.cancellationPromise = cancellation.promise
    this.doCancelFlow = () => {
      for (const callback of [...this.cancellationPromiseEmitters]) callSafely(callback)
      this.cancelChildFlows()
      cancellation.resolve(new CancellationError())
    }
    if (autoStart) this.start()
  }

  // biome-ignore lint/suspicious/noThenProperty: awaiting the handle is how a flow waits for its child
  then<A = Output, B = never>(
    onfulfilled?: ((value: Output) => A | PromiseLike<A>) | null,
    onrejected?: ((reason: unknown) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    return this.outcome.then(onfulfilled, onrejected)
  }

  catch<B = never>(onrejected: (reason: unknown) => B | PromiseLike<B>): Promise<Output | B> {
    return this.outcome.catch(onrejected)
  }

  finally(onfinally: () => void): Promise<Output> {
    return this.outcome.finally(onfinally)
  }

  /** Runs the procedure. Called once, and only for a flow created with `autoStart` false. */
  readonly start = (): void => {
    void this.executeFlowProc()
  }

  readonly on = this.eventListeners.registerEventListener
  readonly off = this.eventListeners.removeEventListener
  readonly addGlobalEventListener = this.eventListeners.addGlobalEventListener
  readonly removeGlobalEventListener = this.eventListeners.removeGlobalEventListener
  /** Sends a notification down into the flow. */
  readonly notify = this.notificationListeners.dispatchEvent

  readonly onCanceled = (callback: () => void): void => {
    this.cancellationPromiseEmitters.push(callback)
  }

  readonly cancel = (): void => {
    this.doCancelFlow()
    this.reject(new CancellationError())
  }

  readonly cancelChildFlows = (): void => {
    for (const child of [...this.childFlows]) child.cancel()
  }

  private async executeFlowProc(): Promise<void> {
    try {
      this.resolve(await this.flowProcedure(this.procedureToolkit()))
    } catch (error) {
      this.reject(error)
    }
    this.cancelChildFlows()
  }

  private procedureToolkit(): FlowToolkit<unknown, Events, Notifications> {
    return {
      ...this.toolkit,
      flow: this.hookFlowFunction(this.toolkit.flow),
      input: this.input,
      state: this.state,
      event: this.eventListeners.dispatchEvent,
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
      const child = startFlow(procedure, input, viewParent, this.settled ? { autoStart: false } : options)
      if (this.settled) {
        child.cancel()
        return child
      }
      this.childFlows.push(child)
      const forget = () => removeFirst(this.childFlows, child)
      child.then(forget, forget)
      return child
    }) as StartFlow
  }

  private readonly setBackOutput = (value: unknown): void => {
    this.backOutput = value
  }

  private readonly action = <T>(promise: PromiseLike<T>): ActionPromise<T> => {
    const own = deferred<CancellationError>()
    const callbacks: (() => void)[] = []

    const settled = Promise.race([own.promise, this.cancellationPromise, promise]).then(value => {
      for (const callback of callbacks) removeFirst(this.cancellationPromiseEmitters, callback)
      removeFirst(this.currentStepActions, action)
      // Code that waits for cancelled work never goes on.
      return value instanceof CancellationError ? new Promise<never>(() => {}) : value
    })
    const action: ActionPromise<T> = Object.assign(settled, {
      cancel: () => own.resolve(new CancellationError()),
      onCanceled: (callback: () => void) => {
        callbacks.push(callback)
        this.cancellationPromiseEmitters.push(callback)
        return action
      },
    })
    this.currentStepActions.push(action)
    return action
  }

  private readonly step = <T>(handler: () => PromiseLike<T> | T, name?: string): Promise<T> => {
    const { promise, resolve, reject } = deferred<T>()
    if (this.settled) return promise
    const onResolved = (outcome: Outcome) => ('error' in outcome ? reject(outcome.error) : resolve(outcome.value as T))
    this.flowRoute.push({ type: FlowRoutingEntryType.Step, handler, name, onResolved })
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
    this.resolve(this.backOutput)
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
    if (this.flowRouteRunning || this.settled) return
    this.flowRouteRunning = true
    if (this.flowRouteCurrentEntryIndex === -1) this.flowRouteCurrentEntryIndex = 0

    let entry = this.flowRoute[this.flowRouteCurrentEntryIndex]
    while (entry && !this.settled) {
      if (entry.type === FlowRoutingEntryType.Step && (await this.runStep(entry)) === 'stop') break
      this.flowRouteCurrentEntryIndex += 1
      entry = this.flowRoute[this.flowRouteCurrentEntryIndex]
    }
    this.flowRouteRunning = false
  }

  private async runStep({ handler, onResolved }: StepEntry): Promise<Interruption | undefined> {
    let interruption: Interruption | undefined
    const interrupted = new Promise<void>(resolve => {
      this.flowRouteContinuePromiseResolver = kind => {
        interruption = kind
        resolve()
      }
    })
    this.currentStepActions = []

    const outcome = await Promise.race([interrupted, settle(handler)])
    // An interruption wins even over a result that came first, as when a handler calls `back` and returns.
    if (interruption) for (const action of [...this.currentStepActions]) action.cancel()
    else if (outcome) onResolved(outcome)

    this.flowRouteContinuePromiseResolver = undefined
    this.currentStepActions = []
    return interruption
  }
}

async function settle(handler: () => unknown): Promise<Outcome> {
  try {
    return { value: await handler() }
  } catch (error) {
    return { error }
  }
}

function removeFirst<T>(list: T[], item: T): void {
  const position = list.indexOf(item)
  if (position >= 0) list.splice(position, 1)
}
