import { type RefObject, useEffect, useRef } from 'react'
import { useIsBelowDialog } from '../dialogs/use-dialog-order.ts'

/** The open pages, the latest last. Each takes the focus back, if it can be reached, once the page above it has closed. */
const pages = new Set<() => void>()

/**
 * Where the focus goes, for keyboards and screen readers. A new page takes it to its heading, and gives the document its
 * title. When what has the focus goes, the heading of its part of the page gets it, or that of the part that followed. What
 * was busy or covered meanwhile gets it back. When the page closes, focus and title go back to where they were. Answers the
 * `ref` of the page's element.
 */
export function useArrival<Element extends HTMLElement = HTMLDivElement>(): RefObject<Element | null> {
  const ref = useRef<Element>(null)
  const before = useRef<{ title: string; focused: Node | null }>(null)
  const title = useRef('')
  const last = useRef<{ element: HTMLElement; part: number; isOff: boolean }>(null)
  const isBelowDialog = useIsBelowDialog()
  useEffect(() => {
    const page = ref.current
    const remember = ({ target }: FocusEvent) => {
      const element = target as HTMLElement
      const part = headingsOf(page).findLastIndex(heading => isAbout(heading, element))
      last.current = { element, part: Math.max(part, 0), isOff: false }
    }
    const takeBack = () => {
      if (last.current && page?.contains(last.current.element)) focusOn(last.current.element)
      if (isNowhere() && page) begin(headingsOf(page)[0] ?? page)
    }
    page?.addEventListener('focusin', remember)
    pages.add(takeBack)
    return () => {
      page?.removeEventListener('focusin', remember)
      pages.delete(takeBack)
      if (!before.current) return
      if (document.title === title.current) document.title = before.current.title
      // What had the focus in this page is gone by now.
      const { focused } = before.current
      if (isNowhere() && focused instanceof HTMLElement) focusOn(focused)
      for (const take of [...pages].reverse()) if (isNowhere()) take()
    }
  }, [])
  // A page may get its heading later, and change at any time. While a question is open, that has the focus.
  useEffect(() => {
    const page = ref.current
    if (!page || isBelowDialog) return
    const { activeElement: focused } = document
    const isNew = !before.current
    before.current ??= { title: document.title, focused }
    const headings = headingsOf(page)
    const [heading = page] = headings
    const isOther = heading !== page && heading.textContent !== title.current
    if (isOther) {
      if (!title.current || document.title === title.current) document.title = heading.textContent
      title.current = heading.textContent
    }
    if (isNew) {
      if (!page.contains(focused)) begin(heading)
      return
    }
    if (!last.current) return
    const { element, part, isOff: wasOff } = last.current
    const isOff = element.matches(':disabled, [inert] *')
    last.current.isOff = isOff
    if (!isNowhere() && focused !== element) return
    if (!page.contains(element) || element === page || (isOff && isOther)) {
      begin(isOther ? heading : (headings[part] ?? headings.at(-1) ?? page))
    } else if (wasOff && !isOff) focusOn(element)
  })
  return ref
}

function isNowhere(): boolean {
  return document.activeElement === document.body
}

function headingsOf(page: HTMLElement | null): HTMLElement[] {
  return [...(page?.querySelectorAll<HTMLElement>('h1, h2, h3') ?? [])]
}

/** Whether an element is, or follows, the heading of the part of the page that it stands in. */
function isAbout(heading: HTMLElement, element: HTMLElement): boolean {
  const isBefore = heading.compareDocumentPosition(element) & Node.DOCUMENT_POSITION_PRECEDING
  return !isBefore && heading.parentElement?.contains(element) === true
}

function begin(place: HTMLElement): void {
  place.tabIndex = -1
  focusOn(place)
}

/** Browsers refuse it to what is covered, busy or out of sight. */
function focusOn(element: HTMLElement): void {
  element.focus({ preventScroll: true })
}
