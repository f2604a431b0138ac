import { useEffect, useEffectEvent } from 'react'

/** Calls back when so many milliseconds have passed. Another delay starts the wait again, none ends it. */
export function useTimeout(onTime: () => void, delay: number | undefined): void {
  const callBack = useEffectEvent(onTime)
  useEffect(() => {
    if (delay === undefined) return
    const timer = setTimeout(callBack, delay)
    return () => clearTimeout(timer)
  }, [delay])
}
