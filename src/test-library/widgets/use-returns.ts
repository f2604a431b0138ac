import { useEffect, useState } from 'react'

/**
 * How often the customer has come back, from a call or another app. What the phone was asked to do for so long has ended
 * meanwhile, and begins anew with this.
 */
export function useReturns(): number {
  const [returns, setReturns] = useState(0)
  useEffect(() => {
    const listener = () => document.hidden || setReturns(known => known + 1)
    document.addEventListener('visibilitychange', listener)
    return () => document.removeEventListener('visibilitychange', listener)
  }, [])
  return returns
}
