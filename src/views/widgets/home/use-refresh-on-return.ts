import { useEffect, useEffectEvent } from 'react'

/** The phone may have changed while the customer was elsewhere. */
export function useRefreshOnReturn(onReturn: () => void): void {
  const refresh = useEffectEvent(onReturn)
  useEffect(() => {
    const look = () => void (document.visibilityState === 'visible' && refresh())
    document.addEventListener('visibilitychange', look)
    return () => document.removeEventListener('visibilitychange', look)
  }, [])
}
