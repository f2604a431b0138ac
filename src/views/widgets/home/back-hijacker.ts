import { useEffect } from 'react'

/** The hash of the history entry that the next step back takes away. */
export const marker = '#!'
/** Presses that follow each other faster count as one. */
const quietTime = 400
/** So many presses may come while the page is busy, and none of them leaves it. */
const spareEntries = 3

let pressedAt = Number.NEGATIVE_INFINITY
/** Whether a step back of the capture's own is on its way. */
let isReturning = false

/** How far the capture has taken the history up to this entry. The entry itself knows, also after a reload. */
const stepsAdded = (): number | undefined => history.state?.stepsAdded
/** The number of the marker's entry. */
let ofMarker = stepsAdded()
export const isOnMarker = () => ofMarker !== undefined && stepsAdded() === ofMarker

/**
 * Turns the phone's back action, which would leave the page, into calls of the registered callbacks. A marker entry
 * lies on top of the browser's history; going back takes it away, and here it is put back.
 *
 * The browser steps through its history in its own time. So nothing here counts on where a step leads: whenever one has been
 * made, or the capture begins or ends, `settle` brings the history from wherever it is to where it has to be.
 */
export const backHijacker = {
  callbacks: [] as (() => void)[],
  /** With the marker on top. */
  historyLength: history.length,
  hijacked: false,

  /** Starts the capture. Ask `hijacked` first: one view at a time holds it. */
  hijackBack(callback: () => void): void {
    this.callbacks.push(callback)
    this.hijacked = true
    window.addEventListener('popstate', onStep)
    settle()
  },

  /** Releases a callback, and with the last one the capture: the history goes back to where it began. */
  unblockBack(callback: () => void, keepHistory = false): void {
    this.callbacks = this.callbacks.filter(registered => registered !== callback)
    if (!this.hijacked || this.callbacks.length > 0) return
    this.hijacked = false
    this.removeHash()
    // The next view may hold it at once, and a second press that comes with the first must not leave the page.
    if (!keepHistory) setTimeout(settle, quietTime)
  },

  /** Puts the marker on top of the history. */
  addHash(): void {
    let steps = stepsAdded() ?? 0
    if (steps === 0) this.removeHash()
    while (steps < spareEntries) history.pushState({ stepsAdded: ++steps }, '')
    history.pushState({ stepsAdded: ++steps }, '', withHash(marker))
    ofMarker = steps
    this.historyLength = history.length
  },

  /** Takes the hash off the address without a new history entry. */
  removeHash(): void {
    history.replaceState(history.state, '', withHash(''))
  },
}

const withHash = (hash: string) => location.pathname + location.search + hash

function settle(): void {
  if (backHijacker.hijacked) {
    if (isOnMarker()) history.replaceState(history.state, '', withHash(marker))
    else backHijacker.addHash()
  } else if (stepsAdded()) {
    isReturning = true
    // Steps that were made in frames come on top: then this leads only part of the way, and is called again.
    history.go(-(stepsAdded() ?? 0))
  }
}

function onStep(): void {
  const isOwn = isReturning && !stepsAdded()
  isReturning = false
  const isPress = backHijacker.hijacked && !isOwn && !isOnMarker()
  settle()
  if (!isPress) return
  // The phone's clock may be set back.
  const isRepeat = Math.abs(Date.now() - pressedAt) < quietTime
  pressedAt = Date.now()
  if (!isRepeat) for (const callback of [...backHijacker.callbacks]) callback()
}

/** Steps that were made within a frame outlast it in the history, where going back through them does nothing. */
function coverFrames(): void {
  if (isOnMarker() && history.length > backHijacker.historyLength) backHijacker.addHash()
}

/** For views with a page in a frame. Back steps through what the customer opened there, and no longer once it is gone. */
export function useFrameHistory(): void {
  useEffect(() => coverFrames, [])
}
