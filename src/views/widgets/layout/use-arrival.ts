import { type RefObject, useEffect, useRef } from 'react'
import { useIsBelowDialog } from '../dialogs/use-dialog-order.ts'

/**
 * A new page takes the focus, so that keyboards and screen readers go on at its heading, and gives the document its
 * title. When it closes, both go back to where they were. Answers the `ref` of the page's element.
 */
export function useArrival<Element extends HTMLElement = HTMLDivElement>(): RefObject<Element | null> {
  const ref = useRef<Element>(null)
  const before = useRef<{ title: string; focused: Node | null }>(null)
  const title = useRef('')
  const hadFocus = useRef(false)
  const isBelowDialog = useIsBelowDialog()
  // A page may get its heading later, or take away what has the focus. While a question is open, that has it.
  useEffect(() => {
    const page = ref.current
    if (!page || isBelowDialog) return
    const { activeElement: focused } = document
    const isNew = !before.current
    before.current ??= { title: document.title, focused }
    const heading = page.querySelector<HTMLElement>('h1, h2')
    if (heading) {
      if (!title.current || document.title === title.current) document.title = heading.textContent
      title.current = heading.textContent
    }
    const isLost = focused === document.body || focused === page || focused?.matches(':disabled')
    if (isNew ? !page.contains(focused) : hadFocus.current && isLost) {
      const start = heading ?? page
      start.tabIndex = -1
      start.focus({ preventScroll: true })
    }
    hadFocus.current = page.contains(document.activeElement)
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
