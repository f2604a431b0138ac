import type { Sent, ViewContract } from '#contracts'
import { deferred } from '#shared'
import { Listeners } from './listeners.ts'

/** What every open view's handle offers, whatever its contract. */
export interface ViewHandle {
  /** Names the view between engine and display. */
  readonly uid: string
  /** The view stands in its slot: it was not removed, none took its place, and its flow goes on. */
  readonly isShown: boolean
  readonly removed: boolean
  readonly doneCalled: boolean
  remove(): void
}

/**
 * The handle of an open view. Awaiting it waits for the customer's answer, or for nothing once the view is removed. While
 * another view has taken its place, the wait goes on.
 * So never return one from an async function: that would wait too, and hand on the answer instead of the view.
 */
export class ViewProxy<C extends ViewContract = ViewContract>
  implements ViewHandle, PromiseLike<C['result'] | undefined>
{
  removed = false
  doneCalled = false
  private readonly result = deferred<C['result'] | undefined>()
  private readonly eventListeners = new Listeners<C['events']>()

  constructor(
    readonly uid: string,
    /** Aborts when the view is no longer shown. What serves this view alone hangs on it. */
    readonly signal: AbortSignal,
    /** The view that it stands in. */
    readonly parent: ViewHandle | undefined,
    private readonly operations: { update(input: object): void; remove(): void },
  ) {}

  get isShown(): boolean {
    return !this.signal.aborted
  }

  // biome-ignore lint/suspicious/noThenProperty: awaiting the handle is how a flow waits for the customer
  then<A = C['result'] | undefined, B = never>(
    onfulfilled?: ((value: C['result'] | undefined) => A | PromiseLike<A>) | null,
    onrejected?: ((reason: unknown) => B | PromiseLike<B>) | null,
  ): Promise<A | B> {
    return this.result.promise.then(onfulfilled, onrejected)
  }

  /** Ends the view with this answer; the first one counts. */
  readonly done = (output: C['result']): void => {
    this.doneCalled = true
    this.result.resolve(output)
  }

  readonly event = this.eventListeners.dispatchEvent
  readonly on = this.eventListeners.registerEventListener
  readonly off = this.eventListeners.removeEventListener

  /** Hears every event of the view; returns the handle, so that it can be awaited at once. */
  addGlobalEventListener(callback: (name: string, data: unknown) => void): this {
    this.eventListeners.addGlobalEventListener(callback)
    return this
  }

  /** Changes the given members of the view's input and leaves the others. */
  readonly update = (input: Partial<Sent<C['input']>>): void => this.operations.update(input)

  /** For what may come too late for the view. */
  readonly updateIfShown = (input: Partial<Sent<C['input']>>): void => {
    if (this.isShown) this.update(input)
  }

  readonly remove = (): void => {
    this.operations.remove()
    this.removed = true
    this.result.resolve(undefined)
  }
}
