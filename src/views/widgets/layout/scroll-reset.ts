import { Children, isValidElement, type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'

/** Scrolls to the top when another view has come first. */
export function scrollTopOnChildChange(
  previous: ReactNode,
  current: ReactNode,
  page: Element = document.documentElement,
): void {
  const before = firstKey(previous)
  const after = firstKey(current)
  if (before && after && before !== after) Object.assign(page, { scrollLeft: 0, scrollTop: 0 })
}

function firstKey(children: ReactNode): string | null {
  const [first] = Children.toArray(children)
  return isValidElement(first) ? first.key : null
}

/** Does so after every drawing of a view with other views inside. */
export function useScrollReset(children: ReactNode, page: RefObject<Element | null>): void {
  const previous = useRef<ReactNode>(undefined)
  useLayoutEffect(() => {
    if (page.current) scrollTopOnChildChange(previous.current, children, page.current)
    previous.current = children
  }, [children, page])
}
