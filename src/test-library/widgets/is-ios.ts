/** Whether the page is on a system of Apple's, by what the browser says of itself. */
export function isIosOperationalSystem(): boolean {
  return /iPad|iPhone|iPod|Macintosh/.test(`${navigator.userAgent} ${navigator.vendor}`)
}
