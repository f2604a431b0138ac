import { type RefObject, useEffect, useRef } from 'react'
import { useIsBelowDialog } from '../dialogs/use-dialog-order.ts'

/**
 * Where the focus goes, for keyboards and screen readers. A new page takes it to its heading, and gives the document its
 * title. When what has the focus goes, the heading of its part of the page gets it, or that of the part that followed;
 * a button that is busy gets it back. When the page closes, focus and title go back to where they were. Answers the `ref`
 * of the page's element.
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
    page?.addEventListener('focusin', remember)
    return () => page?.removeEventListener('focusin', remember)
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
    if (!last.current || (focused !== document.body && focused !== last.current.element)) return
    const { element, part, isOff: wasOff } = last.current
    const isOff = element.matches(':disabled')
    last.current.isOff = isOff
    if (!page.contains(element) || element === page || (isOff && isOther)) {
      begin(isOther ? heading : (headings[part] ?? headings.at(-1) ?? page))
    } else if (wasOff && !isOff) element.focus({ preventScroll: true })
  })
  useEffect(
    () => () => {
      if (!before.current) return
      if (document.title === title.current) document.title = before.current.title
      // What had the focus in this page is gone by now.
      const { focused } = before.current
      if (document.activeElement === document.body && focused instanceof HTMLElement) {
        focused.focus({ preventScroll: true })
      }
    },
    [],
  )
  return ref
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
  place.focus({ preventScroll: true })
}
