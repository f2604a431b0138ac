import { useLayoutEffect, useRef } from 'react'
import { useCountdown } from '../../../widgets/index.ts'

/** More than timers on a hidden page are late, in milliseconds. */
const nap = 10_000

/**
 * Counts the seconds of a load down, and begins it anew after a sleep of the phone: nobody knows how much of the battery that
 * took. Without a number the count stands.
 */
export function useLoadTime(
  seconds: number | undefined,
  onSecond: (left: number) => void,
  beginAnew: () => void,
): number {
  const start = useRef(0)
  useLayoutEffect(() => {
    if (seconds !== undefined) start.current = Date.now()
  }, [seconds])
  return useCountdown(
    seconds,
    left => {
      const counted = ((seconds ?? 0) - left) * 1000
      if (Date.now() > start.current + counted + nap) beginAnew()
      else onSecond(left)
    },
    { measures: true },
  )
}
