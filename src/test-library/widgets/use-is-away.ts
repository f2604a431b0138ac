import { useSyncExternalStore } from 'react'

/** Whether the customer takes a call or uses another app. */
export const useIsAway = (): boolean => useSyncExternalStore(follow, () => document.hidden)

function follow(tell: () => void): () => void {
  document.addEventListener('visibilitychange', tell)
  return () => document.removeEventListener('visibilitychange', tell)
}
