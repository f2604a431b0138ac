/** Within this time, in milliseconds, and this distance, in pixels, two presses are one double press. */
const quick = 400
const near = 16

/**
 * Keeps the second press of a double press from whatever has come up where the first one hit: nobody has meant that. Answers how to
 * stop.
 */
export function ignoreStrayPresses(page: Document): () => void {
  let last: { control: Element | null; event: MouseEvent } | undefined
  const check = (event: MouseEvent) => {
    const control = controlOf(event.target as Element)
    if (last && isSecondPress(event, last.event) && control !== last.control) {
      event.preventDefault()
      event.stopImmediatePropagation()
      return
    }
    last = { control, event }
  }
  page.addEventListener('click', check, true)
  return () => page.removeEventListener('click', check, true)
}

/** Browsers count the clicks of a mouse, but not always those of a finger. */
function isSecondPress(event: MouseEvent, first: MouseEvent): boolean {
  const isByFinger = (event as PointerEvent).pointerType === 'touch' && event.detail > 0
  const isNear = Math.hypot(event.clientX - first.clientX, event.clientY - first.clientY) < near
  return isNear && (event.detail > 1 || (isByFinger && event.timeStamp - first.timeStamp < quick))
}

/** A press on a label also reaches what it names. */
function controlOf(target: Element): Element | null {
  return target.closest('label')?.control ?? target.closest('a, button, input, [role]')
}
