import type { PhoneState } from '../../phone/phone-state.ts'
import type { WebFeature } from '../web-feature.ts'

declare module '../../phone/phone-state.ts' {
  interface PhoneState {
    /** What a hand does with the phone at the moment. */
    movement?: 'shake' | 'turn' | undefined
  }
}

/** Between two readings, in milliseconds. */
const period = 50

const noise = (size: number) => (Math.random() - 0.5) * size

/** Tells pages how the phone moves and how it is held. Even at rest the sensors are never quite still. */
export const install: WebFeature = (page, { state }) => {
  // Pages that find it would ask this computer.
  Reflect.deleteProperty(page, 'Accelerometer')
  const angles = { alpha: 20, beta: 5, gamma: 2 }
  let step = 0

  function read({ movement, vibrating }: PhoneState): void {
    step += 1
    const shaking = movement === 'shake' ? 30 : vibrating ? 6 : 0.1
    // Faster and slower again, as a wrist turns.
    const speed = movement === 'turn' ? 60 + 50 * Math.sin(step / 3) : 0
    for (const angle of ['alpha', 'beta', 'gamma'] as const) angles[angle] += (speed * period) / 1000
    const rate = () => speed + noise(0.1)
    const motion = new page.DeviceMotionEvent('devicemotion', {
      accelerationIncludingGravity: { x: noise(shaking), y: noise(shaking), z: 9.81 + noise(shaking) },
      acceleration: { x: noise(shaking), y: noise(shaking), z: noise(shaking) },
      rotationRate: { alpha: rate(), beta: rate(), gamma: rate() },
      interval: period,
    })
    page.dispatchEvent(motion)
    const { alpha, beta, gamma } = angles
    const held = {
      alpha: (alpha + noise(0.1) + 360) % 360,
      beta: ((beta + 180) % 360) - 180 + noise(0.1),
      gamma: ((gamma + 90) % 180) - 90 + noise(0.1),
    }
    page.dispatchEvent(new page.DeviceOrientationEvent('deviceorientation', held))
  }

  const listeners = new Set<unknown>()
  let timer: number | undefined
  const { addEventListener, removeEventListener } = page
  const isAboutMovement = (kind: string) => kind === 'devicemotion' || kind === 'deviceorientation'
  Object.assign(page, {
    addEventListener(kind: string, listener: EventListener, options?: AddEventListenerOptions | boolean) {
      addEventListener.call(page, kind, listener, options)
      if (!isAboutMovement(kind)) return
      listeners.add(listener)
      timer ??= page.setInterval(() => read(state.current), period)
    },
    removeEventListener(kind: string, listener: EventListener, options?: EventListenerOptions | boolean) {
      removeEventListener.call(page, kind, listener, options)
      if (!listeners.delete(listener) || listeners.size > 0) return
      page.clearInterval(timer)
      timer = undefined
    },
  })
}
