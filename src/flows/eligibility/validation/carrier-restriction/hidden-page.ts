/** A web page that is open out of sight, and can be worked like one that a person has before them. */
export interface HiddenPage {
  /** Hears of every page that has finished loading. */
  onLoaded(listener: () => void): void
  /** Runs a script in the page and answers its value. */
  run(script: string): Promise<unknown>
  remove(): void
}

/** Opens a page at the address; the id is that of its element. */
export type OpenHiddenPage = (address: string, id: string) => HiddenPage

/** The element by which a store's desktop shell embeds pages. */
interface WebviewElement extends HTMLElement {
  src: string
  executeJavaScript(script: string): Promise<unknown>
}

export function isDesktopShell(): boolean {
  return /\bElectron\//.test(navigator.userAgent)
}

export const openHiddenPage: OpenHiddenPage = (address, id) => {
  const { document } = window.top ?? window
  const element = document.createElement('webview') as WebviewElement
  element.src = address
  element.id = id
  element.style.display = 'none'
  document.body.append(element)
  return {
    onLoaded: listener => element.addEventListener('did-finish-load', listener),
    run: script => element.executeJavaScript(script),
    remove: () => element.remove(),
  }
}
