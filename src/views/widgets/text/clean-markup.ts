import DOMPurify from 'dompurify'

/** Takes everything out of configured markup that could run or lead somewhere by itself. */
export function cleanMarkup(html: string): string {
  const markup = DOMPurify.sanitize(html, { ADD_ATTR: ['_href'], ADD_URI_SAFE_ATTR: ['_href'] })
  // A link that only carries an action is no link to the browser, so the keyboard reaches it by an address of its own.
  return markup.replace(/<a(?=[^>]* _href=)(?![^>]* href=)/g, '<a href="#event"')
}
