import { useEffect, useEffectEvent, useState } from 'react'
import { logError } from './log.ts'

interface MotionEvents {
  devicemotion: DeviceMotionEvent
  deviceorientation: DeviceOrientationEvent
}
export type MotionKind = keyof MotionEvents

type Asks = { requestPermission?(): Promise<unknown> } | undefined

/** Some phones tell pages how they move only if the customer agrees, whom they may ask only within a press. */
export async function askForMotion(kind: MotionKind): Promise<boolean> {
  const events = { devicemotion: window.DeviceMotionEvent, deviceorientation: window.DeviceOrientationEvent }
  const { requestPermission } = (events[kind] as Asks) ?? {}
  try {
    return !requestPermission || (await requestPermission()) === 'granted'
  } catch (error) {
    logError('The phone keeps to itself how it moves', error)
    return false
  }
}

/** Hears how the phone is moved or held, while that is wanted. Answers whether it may, and nothing until that is known. */
export function useMotion<Kind extends MotionKind>(
  kind: Kind,
  onMotion: (event: MotionEvents[Kind]) => void,
  isWanted = true,
): boolean | null {
  const [isAllowed, setAllowed] = useState<boolean | null>(null)
  const hear = useEffectEvent((event: Event) => onMotion(event as MotionEvents[Kind]))
  useEffect(() => {
    if (!isWanted) return
    void askForMotion(kind).then(setAllowed)
    const listener = (event: Event) => hear(event)
    window.addEventListener(kind, listener, true)
    return () => window.removeEventListener(kind, listener, true)
  }, [kind, isWanted])
  return isAllowed
}
