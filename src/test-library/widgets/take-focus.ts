/** The `ref` of a heading at which screen readers go on as soon as it is there. */
export function takeFocus(heading: HTMLElement | null): void {
  if (!heading) return
  heading.tabIndex = -1
  heading.focus({ preventScroll: true })
}
