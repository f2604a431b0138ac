import { whenAborted } from '#shared'

/** While a test fills the screen, nothing of the app below it is read out or reached by keyboard. */
export function hideAppWhileTestDraws(signal: AbortSignal): void {
  const app = globalThis.document?.getElementById('main')
  if (!app || signal.aborted) return
  app.style.visibility = 'hidden'
  whenAborted(signal, () => app.style.removeProperty('visibility'))
}
