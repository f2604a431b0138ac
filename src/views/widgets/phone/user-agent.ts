/** Whether the page runs on a phone, a tablet or a computer of Apple's. */
export function isAppleDevice(): boolean {
  return /iPad|iPhone|iPod|Macintosh/.test(userAgent())
}

/** Whether the page runs on a phone, in a window no wider than one. */
export function isMobileDevice(): boolean {
  return /Android|webOS|iPhone|iPad|iPod|BlackBerry|Windows Phone/.test(userAgent()) && window.innerWidth < 768
}

function userAgent(): string {
  return navigator.userAgent || navigator.vendor
}
