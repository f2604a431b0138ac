import { type FocusEvent, useEffect, useRef } from 'react'

/**
 * Hands the focus on when the entry that had it is taken off a list: to the heading of the next one or, after the last, to that
 * of the page. Answers the `onFocus` of the list.
 */
export function useNextFocus(count: number) {
  const held = useRef<{ page: HTMLElement | null; index: number }>(undefined)
  // biome-ignore lint/correctness/useExhaustiveDependencies: it looks for what has gone whenever the list has another length
  useEffect(() => {
    if (!held.current || document.activeElement !== document.body) return
    const { page, index } = held.current
    const headings = [...(page?.querySelectorAll<HTMLElement>('h3') ?? [])]
    const next = headings[index] ?? headings.at(-1) ?? page?.querySelector('h2')
    if (!next) return
    next.tabIndex = -1
    next.focus()
  }, [count])
  return ({ currentTarget: list, target }: FocusEvent<HTMLElement>) => {
    const headings = [...list.querySelectorAll('h3')]
    const index = headings.findIndex(heading => heading.parentElement?.contains(target))
    held.current = { page: list.parentElement, index: Math.max(index, 0) }
  }
}
