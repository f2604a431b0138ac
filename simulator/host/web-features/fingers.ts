import type { WebFeature } from '../web-feature.ts'

declare module '../../phone/phone-state.ts' {
  interface PhoneState {
    /** The mouse stands for three fingers beside each other. */
    threeFingers?: boolean
  }
}

const kinds = ['pointerdown', 'pointermove', 'pointerup', 'pointercancel'] as const

/** Where the other fingers are, in pixels from the mouse. */
const others = [
  { id: 1001, across: -48 },
  { id: 1002, across: 48 },
]

/** Has the mouse's pointer followed by two more fingers. */
export const install: WebFeature = (page, { state }) => {
  const follow = (event: PointerEvent) => {
    if (!event.isTrusted || !state.current.threeFingers) return
    for (const { id, across } of others) {
      const { clientX, clientY, buttons, button, pressure } = event
      const finger = { clientX: clientX + across, clientY, buttons, button, pressure, pointerId: id }
      event.target?.dispatchEvent(
        new page.PointerEvent(event.type, { ...finger, pointerType: 'touch', bubbles: true, cancelable: true }),
      )
    }
  }
  for (const kind of kinds) page.addEventListener(kind, follow, true)
}
