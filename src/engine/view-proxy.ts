import type { Sent, ViewContract } from '#contracts'
import { deferred } from '#shared'
import { Listeners } from './listeners.ts'

/** What every open view's handle offers, whatever its contract. */
export interface ViewHandle {
  /** Names the view between engine and display. */
  readonly uid: string
  readonly removed: boolean
  readonly doneCalled: boolean
  remove(): void
}

/**
 * The handle of an open view. Awaiting it waits for the customer's answer, or for nothing once the view is removed.
 * So never return one from an async function: that would wait too, and hand on the answer instead of the view.
 */
export class ViewProxy<C extends ViewContract = ViewContract> implements ViewHandle, PromiseLike<C['result']> {
  removed = false
  doneCalled = false
  private readonly result = deferred<C['result']>()
  private readonly eventListeners = new Listeners<C['events']>()

  constructor(
    readonly uid: string,
    private readonly operations: { update(input: object): void; remove(): void },
  ) {}

  // biome-ignore lint/suspicious/noThenProperty: awaiting the handle is how a flow waits for the customer
  then<A = C['result'], B = never>(
    onfulfilled?: ((value: C['result']) => A | PromiseLike<A>) | null,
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

  readonly remove = (): void => {
    this.operations.remove()
    this.removed = true
    this.result.resolve(undefined)
  }
}
