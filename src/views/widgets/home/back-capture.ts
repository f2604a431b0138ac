import { useEffect, useEffectEvent } from 'react'

/** The hash of the history entry that the next step back takes away. */
export const marker = '#!'
const handlerDelay = 100
const quietTime = 400

let waitForHandler: ReturnType<typeof setTimeout> | undefined
let waitForReturn: ReturnType<typeof setTimeout> | undefined
let quietUntil = 0

/**
 * Turns the phone's back action, which would leave the page, into calls of the registered callbacks. A marker entry
 * lies on top of the browser's history; going back takes it away, and here it is put back.
 */
export const backHijacker = {
  callbacks: [] as (() => void)[],
  historyLength: history.length,
  hijacked: false,

  /** Starts the capture. Ask `hijacked` first: one view at a time holds it. */
  hijackBack(callback: () => void): void {
    this.addHash()
    this.hijacked = true
    this.callbacks.push(callback)
    clearTimeout(waitForHandler)
    clearTimeout(waitForReturn)
    // By then the change that the marker itself makes has passed.
    waitForHandler = setTimeout(() => {
      window.onhashchange = onHashChange
    }, handlerDelay)
  },

  /** Releases a callback, and with the last one the capture: the history goes back to where it began. */
  unblockBack(callback: () => void, keepHistory = false): void {
    this.callbacks = this.callbacks.filter(registered => registered !== callback)
    if (!this.hijacked || this.callbacks.length > 0) return
    clearTimeout(waitForHandler)
    window.onhashchange = null
    this.removeHash()
    this.hijacked = false
    const added = history.length - this.historyLength
    if (keepHistory || added <= 0) return
    // Whoever holds it next within that time would see its own marker go.
    waitForReturn = setTimeout(steps => steps.go(-added), handlerDelay, history)
  },

  addHash(): void {
    if (location.hash === marker) this.removeHash()
    location.hash = marker
  },

  /** Takes the hash off the address without a new history entry. */
  removeHash(): void {
    history.replaceState({}, document.title, location.pathname + location.search)
  },
}

/** Every step back puts the marker back, or the next ones would leave the page. Quick repeats count as one. */
function onHashChange(): void {
  if (location.hash === marker) return
  location.hash = marker
  const isRepeat = Date.now() < quietUntil
  quietUntil = Date.now() + quietTime
  if (!isRepeat) for (const callback of [...backHijacker.callbacks]) callback()
}

/**
 * Hears the phone's back action while the view is shown, unless another view holds it. It does so from the first press on
 * the page, or at once where the page `isTouched` already.
 */
export function useBackCapture(onBack: () => void, isTouched = false): void {
  const handler = useEffectEvent(onBack)
  useEffect(() => {
    const callback = () => (closable.at(-1) ?? handler)()
    // Browsers pass over history entries that a page adds before the customer touched it.
    const capture = () => {
      if (!backHijacker.hijacked) backHijacker.hijackBack(callback)
    }
    // Before anything that is pressed can keep the press to itself.
    const options = { once: true, capture: true }
    if (isTouched) capture()
    else window.addEventListener('click', capture, options)
    return () => {
      window.removeEventListener('click', capture, options)
      backHijacker.unblockBack(callback)
    }
  }, [isTouched])
}

/** What lies over the page and can be put off, the latest last. Back closes that before it reaches anything else. */
const closable: (() => void)[] = []

/** Has Back close a menu or a card as long as there is a way to. */
export function useClosedByBack(onClose: (() => void) | undefined): void {
  const close = useEffectEvent(() => onClose?.())
  const isClosable = onClose !== undefined
  useEffect(() => {
    if (!isClosable) return
    const callback = () => close()
    closable.push(callback)
    return () => void closable.splice(closable.indexOf(callback), 1)
  }, [isClosable])
}
