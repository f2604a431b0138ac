/** Opens the page's own place for tests, in front of the app, which nobody reaches meanwhile. */
export function openTestPage(): { element: HTMLElement; close(): void } {
  const element = document.getElementById('dtl-container') ?? document.body.appendChild(document.createElement('div'))
  const focused = document.activeElement
  const behind = [...document.body.children].filter(
    (other): other is HTMLElement => other !== element && other instanceof HTMLElement && !other.inert,
  )
  for (const other of behind) other.inert = true
  element.removeAttribute('aria-hidden')
  element.style.display = 'block'
  return {
    element,
    close() {
      element.style.display = ''
      for (const other of behind) other.inert = false
      if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
    },
  }
}
