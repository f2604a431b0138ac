import type { Sent, TranslateableString, ViewContract, ViewerParameters, ViewInterfaces, ViewToken } from '#contracts'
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

/** Listens for events by name: with a callback for as long as it takes, without one for the next event. */
export interface Listen<Events extends object> {
  <Name extends keyof Events & string>(name: Name): Promise<Events[Name]>
  <Name extends keyof Events & string>(name: Name, callback: (data: Events[Name]) => void): void
}

export type StopListening<Events extends object> = <Name extends keyof Events & string>(
  name: Name,
  callback?: (data: Events[Name]) => void,
) => void

export type SendEvent<Events extends object> = <Name extends keyof Events & string>(
  name: Name,
  ...data: Payload<Events[Name]>
) => void

/** Opens a view in one of the flow's slots; what stood there gives way. */
export type OpenView = <C extends ViewContract>(
  slot: number,
  type: ViewToken<C>,
  ...input: Record<never, never> extends Sent<C['input']>
    ? [input?: Sent<C['input']>, viewParent?: ViewHandle]
    : [input: Sent<C['input']>, viewParent?: ViewHandle]
) => ViewProxy<C>

export interface FlowOptions {
  /** False creates the flow without running it, so that listeners can register before `start`. */
  autoStart?: boolean
}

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
  flow: StartFlow
  view: OpenView
  views: ViewInterfaces
  /** Shows another engine's views in this flow's layer. */
  pipeDisplayLayer(transport: ViewTransport, viewParent?: ViewHandle): Promise<{ remove(): void }>
  viewerParameters(parameters: ViewerParameters): void
  tx: Translate
  /** Changes the language of the whole app. */
  language(language: string, fallbackLanguages?: string[]): void
  fallbackLanguages(languages: string[]): void
  /** Adds captions by language for the `tx` of this flow. */
  strings(tables: LanguageTables): void
  /** Tells the host app. */
  externalEvent(name: string, data?: unknown): void
}

/** What a flow procedure works with. */
export interface FlowToolkit<Input = unknown, Events extends object = object, Notifications extends object = object>
  extends EngineToolkit {
  input: Input
  /** Kept when the flow is run again through its handle. */
  state: Record<string, unknown>
  event: SendEvent<Events>
  on: Listen<Notifications>
  off: StopListening<Notifications>
  /** Makes a wait end with the flow, or with the step it belongs to. */
  action<T>(promise: PromiseLike<T>): ActionPromise<T>
  cancel(): void
  onCanceled(callback: () => void): void
  /** Runs a page of the flow; `back` may run it again. */
  step<T>(handler: () => PromiseLike<T> | T, name?: string): Promise<T>
  backPoint(id?: string): void
  /** What the flow ends with when the customer goes back beyond its first page. */
  backOutput(value: unknown): void
  back(id?: string): void
}
