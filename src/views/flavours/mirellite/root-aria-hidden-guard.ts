import { useEffect } from 'react'

/** Dialogs hide the page behind them from screen readers, which then lose the home screen. This keeps it in reach. */
export function RootAriaHiddenGuard(): null {
  useEffect(() => {
    const root = document.getElementById('main')
    if (!root) return
    const observer = new MutationObserver(() => root.removeAttribute('aria-hidden'))
    observer.observe(root, { attributeFilter: ['aria-hidden'] })
    return () => observer.disconnect()
  }, [])
  return null
}
