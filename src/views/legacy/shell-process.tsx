import { createElement, useEffect, useRef } from 'react'

interface ShellProcessProps {
  address: string
  onOpen(isOpen: boolean): void
  /** Gets what the page has left when it closed itself: nothing where it left nothing. */
  onReport(report: object | undefined): void
}

/** The shell's own element for pages. */
interface WebView extends HTMLElement {
  getWebContentsId(): number
}

interface Remote {
  webContents: { fromId(id: number): { executeJavaScript(code: string): Promise<unknown> } | undefined }
}

/** The page leaves in the time that the card takes to go. */
const leaving = 300

const preferences =
  'contextIsolation=yes, nodeIntegration=no, enableRemoteModule=no, webSecurity=yes, backgroundThrottling=no'

/** A process in a page of the store's desktop shell, apart from the app. */
export function ShellProcess({ address, onOpen, onReport }: ShellProcessProps) {
  const page = useRef<WebView>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a process runs once
  useEffect(() => {
    const { current: view } = page
    if (!view) return
    const gone = new AbortController()
    const { signal } = gone
    view.addEventListener('did-finish-load', () => onOpen(true), { signal })
    view.addEventListener(
      'close',
      async () => {
        const report = await readReport(view)
        onOpen(false)
        setTimeout(() => signal.aborted || onReport(report), leaving)
      },
      { signal },
    )
    return () => gone.abort()
  }, [])
  return createElement('webview', { ref: page, src: address, webpreferences: preferences })
}

/** A page can't be read from this one, only by way of the shell. */
async function readReport(view: WebView): Promise<object | undefined> {
  try {
    const { require } = window.top as unknown as { require(name: string): { remote: Remote } }
    const report = await require('electron')
      .remote.webContents.fromId(view.getWebContentsId())
      ?.executeJavaScript('qorAppResponse')
    return report === undefined ? undefined : JSON.parse(JSON.stringify(report))
  } catch (error) {
    console.error(error)
    return {}
  }
}
