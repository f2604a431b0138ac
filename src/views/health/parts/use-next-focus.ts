import { type FocusEvent, useLayoutEffect, useRef } from 'react'

/**
 * Keeps the focus on the entry of a list that had it, though its buttons rest or go. When the entry itself is taken off, the heading
 * of the next one gets it or, after the last, that of the page. Answers the `onFocus` of the list.
 */
export function useNextFocus() {
  const held = useRef<{ page: HTMLElement | null; index: number }>(undefined)
  // Otherwise the page around the list would take it to its own heading.
  useLayoutEffect(() => {
    if (!held.current || !document.activeElement?.matches('body, :disabled')) return
    const { page, index } = held.current
    const headings = [...(page?.querySelectorAll<HTMLElement>('h3') ?? [])]
    const next = headings[index] ?? headings.at(-1) ?? page?.querySelector('h2')
    if (!next) return
    next.tabIndex = -1
    next.focus({ preventScroll: true })
  })
  return ({ currentTarget: list, target }: FocusEvent<HTMLElement>) => {
    const headings = [...list.querySelectorAll('h3')]
    const index = headings.findIndex(heading => heading.parentElement?.contains(target))
    held.current = { page: list.parentElement, index: Math.max(index, 0) }
  }
}
