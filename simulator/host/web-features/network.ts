/*
 * Makes each request of the page ask isReached at the moment it is made, against the phone's
 * current state. A refused fetch rejects by itself, while XMLHttpRequest and WebSocket are sent to
 * an address that can't answer, so that the browser raises their own errors. A listener on the
 * state closes open sockets and tells the page when it goes offline or comes back.
 */
import { isOnline } from '../../phone/phone-state.ts'
import type { WebFeature } from '../web-feature.ts'

/** Nothing ever answers here: browsers refuse this port at once. */
const nowhere = '//127.0.0.1:1'

/** Puts a page on the phone's network: while the phone is offline, whatever is not part of the page's package fails. */
export const install: WebFeature = (page, { state }) => {
  // For a page at /app/index.html this ends in "/app/", so /app/a.js is reached offline and
  // /cloud/x is not.
  const packaged = new URL('.', page.location.href).href
  const isReached = (address: string | URL) =>
    isOnline(state.current) || new URL(address, page.location.href).href.startsWith(packaged)

  const { fetch } = page
  page.fetch = async (resource, options) => {
    if (isReached(resource instanceof page.Request ? resource.url : resource)) return fetch(resource, options)
    throw new page.TypeError('Failed to fetch')
  }

  const { open } = page.XMLHttpRequest.prototype
  page.XMLHttpRequest.prototype.open = function (method: string, address: string | URL, isAsynchronous?: boolean) {
    open.call(this, method, isReached(address) ? address : `http:${nowhere}`, isAsynchronous ?? true)
  }

  const sockets = new Set<WebSocket>()
  page.WebSocket = class extends page.WebSocket {
    constructor(address: string | URL, protocols?: string | string[]) {
      super(isReached(address) ? address : `ws:${nowhere}`, protocols)
      sockets.add(this)
      this.addEventListener('close', () => sockets.delete(this))
    }
  }

  Object.defineProperty(page.navigator, 'onLine', { get: () => isOnline(state.current) })
  let wasOnline = isOnline(state.current)
  const stopListening = state.listen(phone => {
    if (isOnline(phone) === wasOnline) return
    wasOnline = !wasOnline
    if (!wasOnline) for (const socket of sockets) socket.close()
    page.dispatchEvent(new page.Event(wasOnline ? 'online' : 'offline'))
  })
  // Otherwise the state would keep calling into a page that has gone.
  page.addEventListener('pagehide', stopListening)
}
