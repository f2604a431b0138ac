import type { HostAppEvents } from '#contracts'

/** Tells the native app around the page what happened. Where the page has no other around it, that app listens on the page itself. */
export function tellHostApp(event: keyof HostAppEvents, data: unknown = {}): void {
  window.parent.postMessage({ hostAppEvent: event, data }, '*')
}
