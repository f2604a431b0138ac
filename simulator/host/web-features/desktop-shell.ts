import { legacyReport } from '../legacy-reports.ts'
import type { WebFeature } from '../web-feature.ts'

/** The processes' pages that are open in the shell, by number. */
const openPages = new Map<number, unknown>()

/**
 * What a store's desktop shell has for pages of the maker's earlier system. Each page shows which process it stands for, and
 * lets that be done or cancelled.
 */
export const install: WebFeature = page => {
  const { document } = page
  const createElement = document.createElement.bind(document)

  document.createElement = ((name: string, options?: ElementCreationOptions) => {
    if (name !== 'webview') return createElement(name, options)
    const view = createElement('section')
    const id = openPages.size + 1
    openPages.set(id, undefined)
    Object.assign(view, { getWebContentsId: () => id })
    // Its address is set once it has been made.
    queueMicrotask(() => {
      const address = view.getAttribute('src') ?? ''
      fill(view, address, report => {
        openPages.set(id, report)
        view.dispatchEvent(new page.Event('close'))
      })
      setTimeout(() => view.dispatchEvent(new page.Event('did-finish-load')), 300)
    })
    return view
  }) as typeof document.createElement

  const webContents = { fromId: (id: number) => ({ executeJavaScript: async () => openPages.get(id) }) }
  Object.assign(page, { WebView: page.HTMLElement })
  Object.assign(window, { require: () => ({ remote: { webContents } }) })

  function fill(view: HTMLElement, address: string, end: (report: object) => void): void {
    const { name, buttons } = legacyReport(address)
    view.style.cssText = 'display: grid; place-content: center; gap: 16px; padding: 24px; text-align: center'
    const title = createElement('h2')
    title.textContent = name
    title.style.margin = '0'
    const explanation = createElement('p')
    explanation.textContent = 'In a store, a program of the earlier system does this. Here you say how it ends.'
    explanation.style.cssText = 'max-width: 32ch; margin: 0 auto 8px; line-height: 1.5'
    const options = Object.entries(buttons).map(([caption, report]) => {
      const button = createElement('button')
      button.textContent = caption
      button.style.cssText =
        'padding: 12px 24px; border: 1px solid; border-radius: 24px; background: none; color: inherit; font: inherit'
      button.onclick = () => {
        const outcome = report()
        if (typeof outcome === 'string') title.textContent = outcome
        else end(outcome)
      }
      return button
    })
    view.append(title, explanation, ...options)
  }
}
