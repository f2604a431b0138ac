import { type PointerEvent, useEffectEvent, useRef } from 'react'

/** Where a finger is, in pixels of the page. */
export interface Finger {
  id: number
  x: number
  y: number
}

interface Touch {
  /** The fingers that are on the element now. */
  fingers: readonly Finger[]
  /** Where the finger that moved has been since the last time, oldest first. */
  path: readonly Finger[]
}

/**
 * Hears of every finger that touches the element, moves or leaves it, and of a mouse while its button is down. The page does not
 * scroll there. Spread the answer over the element.
 */
export function useFingers(onTouch: (touch: Touch) => void) {
  const fingers = useRef(new Map<number, Finger>())
  const tell = useEffectEvent((path: Finger[]) => onTouch({ fingers: [...fingers.current.values()], path }))

  const touch = (event: PointerEvent) => {
    const finger = place(event)
    fingers.current.set(finger.id, finger)
    tell([finger])
  }
  const move = (event: PointerEvent) => {
    if (!fingers.current.has(event.pointerId)) return
    const path = event.nativeEvent.getCoalescedEvents?.().map(place) ?? []
    fingers.current.set(event.pointerId, place(event))
    tell(path.length > 0 ? path : [place(event)])
  }
  const lift = ({ pointerId }: PointerEvent) => {
    if (fingers.current.delete(pointerId)) tell([])
  }
  return {
    onPointerDown: touch,
    onPointerMove: move,
    onPointerUp: lift,
    onPointerCancel: lift,
    onPointerLeave: lift,
    style: { touchAction: 'none' },
  } as const
}

function place({ pointerId, clientX, clientY }: Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>): Finger {
  return { id: pointerId, x: clientX, y: clientY }
}
