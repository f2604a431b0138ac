import { use, useLayoutEffect, useState, useSyncExternalStore } from 'react'
import { dialogPlace } from './dialog-place.ts'

/** The open dialogs, in the order in which they opened. */
let opened: readonly { place: HTMLElement | null }[] = []
const listeners = new Set<() => void>()

/** How many dialogs lie above this one: those that opened later, wherever their views stand in the tree. */
export function useDialogsAbove(isOpen: boolean, place: HTMLElement | null): number {
  const [self] = useState(() => ({ place }))
  useLayoutEffect(() => {
    if (!isOpen) return
    change([...opened, self])
    return () => change(opened.filter(dialog => dialog !== self))
  }, [self, isOpen])
  return useSyncExternalStore(subscribe, () => (opened.includes(self) ? opened.length - 1 - opened.indexOf(self) : 0))
}

/**
 * The part of the page that a dialog covers, or nothing for all of it. Where another one covers all already, that part can't be
 * reached any more, and a dialog that would be seen there stands above the other.
 */
export function useDialogPlace(): HTMLElement | null {
  const place = use(dialogPlace)
  const [isCovered] = useState(
    () => opened.some(dialog => !dialog.place) && place !== null && getComputedStyle(place).display !== 'none',
  )
  return isCovered ? null : place
}

/** Whether a page waits below a dialog. */
export function useIsBelowDialog(): boolean {
  const place = use(dialogPlace)
  return useSyncExternalStore(subscribe, () => opened.some(dialog => !dialog.place || dialog.place === place))
}

function change(dialogs: typeof opened): void {
  opened = dialogs
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
