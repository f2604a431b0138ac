/** Tells a cancellation from a failure: test for this type, it carries nothing else. */
export class CancellationError extends Error {
  override name = 'CancellationError'
}

/** A wait that can be given up. Once cancelled it never settles, which is how the code behind it stops. */
export interface ActionPromise<T> extends Promise<T> {
  /** Runs the callback when the whole flow is cancelled, or ended by `back`, while this wait is pending. */
  onCanceled(callback: () => void): ActionPromise<T>
  cancel(): void
}

/** Runs a callback whose failure is not the caller's: it is reported, unless it only tells that a flow was cancelled. */
export function callSafely(callback: () => unknown): void {
  const run = async () => callback()
  run().catch(reportFailure)
}

function reportFailure(error: unknown): void {
  if (!(error instanceof CancellationError)) console.error(error)
}
