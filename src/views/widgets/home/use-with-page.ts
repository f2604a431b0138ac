import { Children, isValidElement, type ReactNode, useState } from 'react'

/**
 * Holds back what changes around a page until another page takes its place: what can be pressed already must not move. The
 * page is the first of the views inside.
 */
export function useWithPage<T>(value: T, children: ReactNode): T {
  const [page] = Children.toArray(children)
  const key = isValidElement(page) ? page.key : undefined
  const [shown, show] = useState({ key, value })
  if (key !== undefined && key === shown.key) return shown.value
  if (key !== shown.key || value !== shown.value) show({ key, value })
  return value
}
