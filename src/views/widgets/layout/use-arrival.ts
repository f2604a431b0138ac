import { type RefObject, useEffect, useRef } from 'react'

/**
 * A new page takes the focus, so that keyboards and screen readers go on at its heading, and gives the document its
 * title. When it closes, both go back to where they were. Answers the `ref` of the page's element.
 */
export function useArrival<Element extends HTMLElement = HTMLDivElement>(): RefObject<Element | null> {
  const page = useRef<Element>(null)
  useEffect(() => {
    const heading = page.current?.querySelector<HTMLElement>('h1, h2')
    if (!heading) return
    const focused = document.activeElement as HTMLElement | null
    const { title } = document
    document.title = heading.textContent
    if (!page.current?.contains(focused)) {
      heading.tabIndex = -1
      heading.focus({ preventScroll: true })
    }
    return () => {
      if (document.title === heading.textContent) document.title = title
      // What had the focus in this page is gone by now.
      if (document.activeElement === document.body) focused?.focus({ preventScroll: true })
    }
  }, [])
  return page
}
