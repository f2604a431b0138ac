import { useEffect, useEffectEvent } from 'react'
import { logError } from './log.ts'

interface MotionEvents {
  devicemotion: DeviceMotionEvent
  deviceorientation: DeviceOrientationEvent
}

/** Some phones tell pages how they move only if the customer agrees. */
type Asks = { requestPermission?(): Promise<unknown> } | undefined

/** Hears how the phone is moved or held, while that is wanted. */
export function useMotion<Kind extends keyof MotionEvents>(
  kind: Kind,
  onMotion: (event: MotionEvents[Kind]) => void,
  isWanted = true,
): void {
  const hear = useEffectEvent((event: Event) => onMotion(event as MotionEvents[Kind]))
  useEffect(() => {
    if (!isWanted) return
    const events = { devicemotion: window.DeviceMotionEvent, deviceorientation: window.DeviceOrientationEvent }
    const { requestPermission } = (events[kind] as Asks) ?? {}
    requestPermission?.().catch(error => logError('The phone keeps to itself how it moves', error))
    const listener = (event: Event) => hear(event)
    window.addEventListener(kind, listener, true)
    return () => window.removeEventListener(kind, listener, true)
  }, [kind, isWanted])
}
