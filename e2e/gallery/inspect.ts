import axe from 'axe-core'

/** All that a page's size and its text's have a say in. */
const rulesOfSize = { runOnly: ['scrollable-region-focusable'] }

/**
 * What assistive technology, a thumb or a narrow screen would stumble over on the page as it is now. Once it was
 * inspected, and only turned since, most of its roles, names and colours need no second look.
 */
export async function inspect(isTurned: boolean): Promise<string[]> {
  const rules = isTurned ? rulesOfSize : {}
  const { violations } = await axe.run({ resultTypes: ['violations'], preload: false, iframes: false, ...rules })
  const serious = violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, help, nodes }) => nodes.map(({ target }) => `${id}: ${help} (${target})`))
  const missing = document.querySelector('[class*=UnavailableView]') ? ["the view can't be shown"] : []
  const wide = document.documentElement.scrollWidth > innerWidth ? ['wider than the screen'] : []
  const small = controls()
    .filter(isSmall)
    .map(control => `touch target under 44 pixels: ${describe(control)}`)
  const cut = texts()
    .filter(isCut)
    .map(text => `cut off: ${text.data}`)
  const covered = controls()
    .filter(isCovered)
    .map(control => `can't be reached: ${describe(control)}`)
  return [...missing, ...serious, ...wide, ...small, ...cut, ...covered]
}

function controls(): Element[] {
  return [...document.querySelectorAll('button, [role=button], [role=tab], input:not([type=hidden])')].filter(isInUse)
}

function isInUse(element: Element): boolean {
  const isBehindDialog = document.querySelector('[aria-modal=true]') && !element.closest('[aria-modal=true]')
  return (
    element.checkVisibility({ visibilityProperty: true }) &&
    !isBehindDialog &&
    !element.closest('[inert], [aria-hidden=true]')
  )
}

/** What a thumb hits to use a control. */
function target(control: Element): Element {
  return control.closest('label') ?? control
}

function isSmall(control: Element): boolean {
  const { width, height } = target(control).getBoundingClientRect()
  return width < 44 || height < 44
}

/** Whether something else lies over the control even when the page is scrolled to it. */
function isCovered(control: Element): boolean {
  // Only keyboards and screen readers come across it.
  if (getComputedStyle(control).clipPath !== 'none') return false
  control.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
  const { left, top, width, height } = target(control).getBoundingClientRect()
  const hit = document.elementFromPoint(left + width / 2, top + height / 2)
  return !hit || !(target(control).contains(hit) || hit.contains(control))
}

function texts(): Text[] {
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (walker.nextNode()) found.push(walker.currentNode as Text)
  return found.filter(text => text.data.trim() && text.parentElement && isInUse(text.parentElement))
}

/** Whether a part of the text is hidden where nobody can scroll to it. Texts that end in "…" say so themselves. */
function isCut(text: Text): boolean {
  const range = document.createRange()
  range.selectNodeContents(text)
  const { left, right, top, bottom } = range.getBoundingClientRect()
  for (let box = text.parentElement; box && box !== document.body; box = box.parentElement) {
    const { overflowX, overflowY, textOverflow, position } = getComputedStyle(box)
    if (textOverflow === 'ellipsis' || /auto|scroll/.test(overflowX + overflowY) || position === 'fixed') return false
    const edge = box.getBoundingClientRect()
    if (edge.width <= 1) return false
    if (overflowX !== 'visible' && (left < edge.left - 2 || right > edge.right + 2)) return true
    if (overflowY !== 'visible' && (top < edge.top - 2 || bottom > edge.bottom + 2)) return true
  }
  return false
}

function describe(element: Element): string {
  const name = element.getAttribute('aria-label') ?? element.textContent?.trim()
  return `"${name}" (${element.tagName.toLowerCase()}.${element.className})`
}
declare global {
  interface Window {
    T: number[]
  }
}
