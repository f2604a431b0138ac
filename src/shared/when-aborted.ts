/** Runs the clean-up when the signal aborts, or at once if it has. Answers how to call that off. */
export function whenAborted(signal: AbortSignal, cleanUp: () => void): () => void {
  if (signal.aborted) cleanUp()
  else signal.addEventListener('abort', cleanUp, { once: true })
  return () => signal.removeEventListener('abort', cleanUp)
}
