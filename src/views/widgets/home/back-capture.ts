import { createContext, use, useEffect, useEffectEvent } from 'react'
import { dialogPlace } from '../dialogs/dialog-place.ts'
import { backHijacker, isOnMarker } from './back-hijacker.ts'

/** The views that hear the back action, the latest last. */
const listeners: (() => void)[] = []
const callLatest = () => (covers.findLast(({ isOfBar }) => !isOfBar)?.close ?? listeners.at(-1))?.()

/**
 * Hears the phone's back action while the view is shown and has an answer to it, from the first press on the page. A page answers for
 * itself only where no home screen does.
 */
export function useBackCapture(onBack: (() => void) | undefined, { isPage = false } = {}): void {
  const handler = useEffectEvent(() => onBack?.())
  const isHeard = onBack !== undefined
  useEffect(() => {
    if (!isHeard) return
    const listener = () => handler()
    if (isPage) listeners.unshift(listener)
    else listeners.push(listener)
    const capture = () => {
      if (!backHijacker.hijacked) backHijacker.hijackBack(callLatest)
    }
    // Browsers pass over history entries that a page adds before the customer touched it.
    const isTouched = navigator.userActivation?.hasBeenActive || isOnMarker()
    // Before anything that is pressed can keep the press to itself.
    const options = { once: true, capture: true }
    if (isTouched) capture()
    else window.addEventListener('click', capture, options)
    return () => {
      window.removeEventListener('click', capture, options)
      listeners.splice(listeners.indexOf(listener), 1)
      if (listeners.length === 0) backHijacker.unblockBack(callLatest)
    }
  }, [isHeard, isPage])
}

interface Cover {
  /** Without it the flow hears of Back. */
  close?: () => void
  place: HTMLElement | null
  /** The phone's own way back passes it by. */
  isOfBar?: boolean
}

/** What lies over a page, the latest last, each with the place that dialogs have there. */
const covers: Cover[] = []

function useCover(isOpen: boolean, place: HTMLElement | null, close?: () => void, isOfBar = false): void {
  const onClose = useEffectEvent(() => close?.())
  const isClosable = close !== undefined
  useEffect(() => {
    if (!isOpen) return
    const cover: Cover = { place, isOfBar, ...(isClosable && { close: () => onClose() }) }
    covers.push(cover)
    return () => void covers.splice(covers.indexOf(cover), 1)
  }, [isOpen, isClosable, isOfBar, place])
}

/** Has Back close a menu or a card as long as there is a way to, before it reaches anything else. */
export function useClosedByBack(onClose: (() => void) | undefined): void {
  useCover(onClose !== undefined, use(dialogPlace), onClose)
}

/** Whether no other page covers this one. */
export const pageOnTop = createContext(true)

/** Takes presses on the app's own back button for a page while that is on top. The phone's own way back still leads out. */
export function useBarBack(onBack: (() => void) | undefined): void {
  const isOnTop = use(pageOnTop)
  useCover(isOnTop && onBack !== undefined, use(dialogPlace), onBack, true)
}

/** Keeps Back from what lies below a question: its flow answers that. */
export function useKeepsBack(isOpen: boolean): void {
  useCover(isOpen, use(dialogPlace))
}

/** For the app's own back buttons: they close what the phone's would, and leave alone what lies over other pages. */
export function usePressBack(leave: () => void): () => void {
  const place = use(dialogPlace)
  return () => {
    const cover = covers.findLast(each => each.place === place)
    if (cover?.close) cover.close()
    else leave()
  }
}
