import type {
  HostAppEvents,
  Sent,
  TranslateableString,
  ViewContract,
  ViewerParameters,
  ViewInterfaces,
  ViewToken,
} from '#contracts'
import type { Payload } from '#shared'
import type { ActionPromise } from './cancellation.ts'
import type { FlowProxy } from './flow-proxy.ts'
import type { LanguageTables } from './translation.ts'
import type { ViewHandle, ViewProxy } from './view-proxy.ts'
import type { ViewTransport } from './view-transport.ts'

/**
 * A journey, or a piece of one, as an asynchronous procedure that reads top to bottom. `Events` go up to whoever
 * started the flow, `Notifications` come down from there; both map a name to its data.
 */
export type FlowProcedure<
  Input = unknown,
  Output = unknown,
  Events extends object = object,
  Notifications extends object = object,
> = (toolkit: FlowToolkit<Input, Events, Notifications>) => Promise<Output>

/**
 * Listens for events by name: with a callback for as long as it takes or until the signal aborts, without one for the next
 * event.
 */
export interface Listen<Events extends object> {
  <Name extends keyof Events & string>(name: Name): Promise<Events[Name]>
  <Name extends keyof Events & string>(
    name: Name,
    callback: (data: Events[Name]) => unknown,
    signal?: AbortSignal,
  ): void
}

export type StopListening<Events extends object> = <Name extends keyof Events & string>(
  name: Name,
  callback?: (data: Events[Name]) => unknown,
) => void

export type SendEvent<Events extends object> = <Name extends keyof Events & string>(
  name: Name,
  ...data: Payload<Events[Name]>
) => void

type InputAndParent<C extends ViewContract> =
  Record<never, never> extends Sent<C['input']>
    ? [input?: Sent<C['input']>, viewParent?: ViewHandle]
    : [input: Sent<C['input']>, viewParent?: ViewHandle]

/** Opens a view in one of the flow's slots; what stood there gives way. */
export type OpenView = <C extends ViewContract>(
  slot: number,
  type: ViewToken<C>,
  ...input: InputAndParent<C>
) => ViewProxy<C>

/** Shows a view until the customer has answered it. */
export type AskCustomer = <C extends ViewContract>(
  slot: number,
  type: ViewToken<C>,
  ...input: InputAndParent<C>
) => Promise<C['result']>

export interface FlowOptions {
  /** False creates the flow without running it, so that listeners can register before `start`. */
  autoStart?: boolean
  /** Cancels the flow when it aborts. */
  signal?: AbortSignal | undefined
  /** Takes the views away of a flow that fails. Otherwise they stay until its parent ends, so that it can run once more. */
  closesOnFailure?: boolean
  /** Shows the flow's views only while nothing stands above them, such as in the gaps between the pages of another flow. */
  givesWay?: boolean
}

/** One page of a flow. What is to end with this run of it, however it ends, hangs on the signal. */
export type StepHandler<T> = (signal: AbortSignal) => PromiseLike<T> | T

/**
 * Starts a child flow whose views stand above this flow's, or inside the view that is given as their parent. The handle of
 * a flow runs that flow once more, with its state and on its own layer of views.
 */
export type StartFlow = <Input, Output, Events extends object, Notifications extends object>(
  procedure: FlowProcedure<Input, Output, Events, Notifications> | FlowProxy<Output, Events, Notifications>,
  ...input: undefined extends Input
    ? [input?: Input, viewParent?: ViewHandle, options?: FlowOptions]
    : [input: Input, viewParent?: ViewHandle, options?: FlowOptions]
) => FlowProxy<Output, Events, Notifications>

/** Makes a caption from its key. Placeholders such as `${date}$` are filled from the template values. */
export type Translate = (key: string, templateValues?: object) => TranslateableString

/** The part of the toolkit that the engine supplies; the flow's own proxy adds the rest. */
export interface EngineToolkit {
  /** The view that the flow's views stand in, unless they are opened in another one. */
  parent: ViewHandle | undefined
  flow: StartFlow
  view: OpenView
  ask: AskCustomer
  views: ViewInterfaces
  /** Shows another engine's views in this flow's layer. */
  pipeDisplayLayer(transport: ViewTransport, viewParent?: ViewHandle): Promise<{ remove(): void }>
  /** Tells the displays. What is left out stays as it is. */
  viewerParameters(parameters: ViewerParameters): void
  tx: Translate
  /** Changes the language of the whole app. */
  language(language: string, fallbackLanguages?: string[]): void
  fallbackLanguages(languages: string[]): void
  /** Adds captions by language for the `tx` of this flow. */
  strings(tables: LanguageTables): void
  /** Tells the host app. */
  externalEvent: SendEvent<HostAppEvents>
}

/** What a flow procedure works with. */
export interface FlowToolkit<Input = unknown, Events extends object = object, Notifications extends object = object>
  extends EngineToolkit {
  input: Input
  /** Kept when the flow is run again through its handle. */
  state: Record<string, unknown>
  /** Aborts when the flow is over, however it ended. What has to end with the flow, or to be put back, hangs on it. */
  signal: AbortSignal
  /** Tells whoever started the flow. Once that is over, and has cleaned up, nobody hears it. */
  event: SendEvent<Events>
  on: Listen<Notifications>
  off: StopListening<Notifications>
  /**
   * Makes a wait end with the running step, or with the signal: the code behind it then never goes on. No wait outlasts
   * the flow.
   */
  action<T>(promise: PromiseLike<T>, signal?: AbortSignal): ActionPromise<T>
  cancel(): void
  /** For what only a cancelled flow has to say, or one that the customer left by going back. */
  onCanceled(callback: () => void): void
  /** Runs a page of the flow; `back` may run it again. */
  step<T>(handler: StepHandler<T>, name?: string): Promise<T>
  backPoint(id?: string): void
  /** What the flow ends with when the customer goes back beyond its first page. */
  backOutput(value: unknown): void
  back(id?: string): void
}
