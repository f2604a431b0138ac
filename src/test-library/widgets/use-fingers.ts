import { type PointerEvent, useEffectEvent, useRef } from 'react'

/** Where a finger is, in pixels of the page. */
export interface Finger {
  id: number
  x: number
  y: number
}

interface Touch {
  /** What the finger has just done. One that the phone takes for something else, such as a way back, is lost. */
  kind: 'down' | 'move' | 'up' | 'lost'
  /** The fingers that are on the element now. */
  fingers: readonly Finger[]
  /** Where the finger has been since the last time, oldest first. */
  path: readonly Finger[]
}

/**
 * Hears of every finger that touches the element, moves or leaves it, and of a mouse while its button is down. The page does not
 * scroll there. Spread the answer over the element.
 */
export function useFingers(onTouch: (touch: Touch) => void) {
  const fingers = useRef(new Map<number, Finger>())
  const tell = useEffectEvent((kind: Touch['kind'], path: Finger[]) =>
    onTouch({ kind, fingers: [...fingers.current.values()], path }),
  )

  const touch = (event: PointerEvent) => {
    const finger = place(event)
    fingers.current.set(finger.id, finger)
    tell('down', [finger])
  }
  const move = (event: PointerEvent) => {
    if (!fingers.current.has(event.pointerId)) return
    const path = event.nativeEvent.getCoalescedEvents?.().map(place) ?? []
    fingers.current.set(event.pointerId, place(event))
    tell('move', path.length > 0 ? path : [place(event)])
  }
  const leave = (kind: 'up' | 'lost') => (event: PointerEvent) => {
    if (fingers.current.delete(event.pointerId)) tell(kind, [place(event)])
  }
  return {
    onPointerDown: touch,
    onPointerMove: move,
    onPointerUp: leave('up'),
    onPointerCancel: leave('lost'),
    onPointerLeave: leave('lost'),
    style: { touchAction: 'none' },
  } as const
}

function place({ pointerId, clientX, clientY }: Pick<PointerEvent, 'pointerId' | 'clientX' | 'clientY'>): Finger {
  return { id: pointerId, x: clientX, y: clientY }
}
