/** What there is to read of a text with markup, for places that can't show any. */
export function plainText(html: string): string {
  return new DOMParser().parseFromString(html, 'text/html').body.textContent
}
