import { useEffect, useEffectEvent, useState } from 'react'

/**
 * Counts the seconds down from that number, which starts the count again when it changes. Without one the count stands. It
 * goes on below 0: `onSecond` hears each new count and decides when the time is up.
 */
export function useCountdown(seconds: number | undefined, onSecond?: (left: number) => void): number {
  const [left, setLeft] = useState(seconds ?? 0)
  const tell = useEffectEvent((now: number) => {
    setLeft(now)
    onSecond?.(now)
  })
  const begin = useEffectEvent(() => setLeft(seconds ?? 0))
  useEffect(() => {
    if (seconds === undefined) return
    begin()
    let now = seconds
    const timer = setInterval(() => {
      now -= 1
      tell(now)
    }, 1000)
    return () => clearInterval(timer)
  }, [seconds])
  return left
}
