import { useEffectEvent, useLayoutEffect, useState } from 'react'
import { everySecond } from './every-second.ts'

/**
 * Counts the seconds down from that number, which starts the count again when it changes. Without one the count stands, and so
 * it does while the customer is away, unless it `measures` something that goes on meanwhile. It goes on below 0: `onSecond`
 * hears each new count and decides when the time is up.
 */
export function useCountdown(
  seconds: number | undefined,
  onSecond?: (left: number) => void,
  { measures = false } = {},
): number {
  const [left, setLeft] = useState(seconds ?? 0)
  const tell = useEffectEvent((now: number) => {
    setLeft(now)
    onSecond?.(now)
  })
  const begin = useEffectEvent(() => setLeft(seconds ?? 0))
  // Before the page is painted, which would show the last count else.
  useLayoutEffect(() => {
    if (seconds === undefined) return
    begin()
    let now = seconds
    return everySecond(
      () => {
        now -= 1
        tell(now)
      },
      { measures },
    )
  }, [seconds, measures])
  return left
}
