import DOMPurify from 'dompurify'

/** Takes everything out of configured markup that could run, lead somewhere by itself or lie over the app's own pages. */
export function cleanMarkup(html: string): string {
  return DOMPurify.sanitize(html, {
    ADD_ATTR: ['_href', 'actionid'],
    ADD_URI_SAFE_ATTR: ['_href'],
    FORBID_TAGS: ['form', 'style', 'dialog'],
    FORBID_ATTR: ['popover'],
  })
}

/** What the page knows its own elements by. With such a name, a text would get their place or their look. */
const ownIds = ['dtl-container', 'main', 'spinner', 'mobileDockyra-back-btn', 'closeVideo']
const ownClass = /^(?:main-|turned-|Mui)/

// Only here, where the cleaner still sees elements, can markup be changed: in its text, an attribute may look like a tag.
DOMPurify.addHook('afterSanitizeAttributes', element => {
  if (ownIds.includes(element.id)) element.removeAttribute('id')
  element.classList.remove(...[...element.classList].filter(name => ownClass.test(name)))
  if (element.localName === 'button') element.setAttribute('type', 'button')
  if (element instanceof HTMLElement || element instanceof SVGElement) element.style.removeProperty('position')
  if (element instanceof SVGElement) {
    // Elsewhere in drawings such addresses name a part or a picture.
    if (element.localName === 'a') for (const name of ['href', 'xlink:href']) element.removeAttribute(name)
    return
  }
  const isLink = element.matches(
    '[href], [_href], :is([actionid], [data-action], [data-journeyid], .event):not(button)',
  )
  if (!isLink) return
  element.setAttribute('role', 'link')
  element.setAttribute('tabindex', '0')
  // What only carries an action is no link to the browser, so it gets an address of its own.
  if (!element.hasAttribute('href')) element.setAttribute('href', '#event')
})
