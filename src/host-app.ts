/** Tells the native app around the page what happened; without one around it, nobody listens. */
export function tellHostApp(event: string, data: unknown = {}): void {
  if (window.parent !== window) window.parent.postMessage({ hostAppEvent: event, data }, '*')
}
