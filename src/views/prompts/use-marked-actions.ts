import { useEffect, useEffectEvent } from 'react'

/** Lets any element of the page act as a button of the card: configured texts name the action in `data-action`. */
export function useMarkedActions(select: (actionId: string) => void): void {
  const follow = useEffectEvent(({ target }: MouseEvent) => {
    const action = target instanceof HTMLElement && target.dataset.action
    if (action) select(action)
  })
  useEffect(() => {
    document.addEventListener('click', follow)
    return () => document.removeEventListener('click', follow)
  }, [])
}
