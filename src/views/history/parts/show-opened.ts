/** Brings a panel into sight that has just opened: what closed above may have moved it, or it reaches below the screen's edge. */
export function showOpened(content: HTMLElement): void {
  content.previousElementSibling?.scrollIntoView?.({ block: 'nearest' })
  content.parentElement?.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' })
}
