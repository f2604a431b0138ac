import { useLayoutEffect, useState, useSyncExternalStore } from 'react'

/** The open dialogs, in the order in which they opened. */
let opened: readonly object[] = []
const listeners = new Set<() => void>()

/** How many dialogs lie above this one: those that opened later, wherever their views stand in the tree. */
export function useDialogsAbove(isOpen: boolean): number {
  const [self] = useState(() => ({}))
  useLayoutEffect(() => {
    if (!isOpen) return
    change([...opened, self])
    return () => change(opened.filter(dialog => dialog !== self))
  }, [self, isOpen])
  return useSyncExternalStore(subscribe, () => (opened.includes(self) ? opened.length - 1 - opened.indexOf(self) : 0))
}

function change(dialogs: readonly object[]): void {
  opened = dialogs
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
