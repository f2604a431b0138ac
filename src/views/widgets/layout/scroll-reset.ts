import { Children, isValidElement, type ReactNode, useEffect, useRef } from 'react'

/** Scrolls the page to its top when another view has come first. */
export function scrollTopOnChildChange(previous: ReactNode, current: ReactNode): void {
  const before = firstKey(previous)
  const after = firstKey(current)
  if (before && after && before !== after) window.scrollTo(0, 0)
}

function firstKey(children: ReactNode): string | null {
  const [first] = Children.toArray(children)
  return isValidElement(first) ? first.key : null
}

/** Does so after every drawing of a view with other views inside. */
export function useScrollReset(children: ReactNode): void {
  const previous = useRef<ReactNode>(undefined)
  useEffect(() => {
    scrollTopOnChildChange(previous.current, children)
    previous.current = children
  }, [children])
}
