import { sleep } from '#shared'
import type { PhoneState, SharedState } from '../phone/phone-state.ts'
import type { Cable } from './cables.ts'
import type { Rom } from './rom-catalogue.ts'

const startTime = 1000

/** How long a phone erases itself, and how soon after its answer it starts anew. */
const erasingTime = 3000
const leavingTime = 300

/** A phone that does nothing but start, or wait for a system. */
export function isBusyWithSystem({ isStarting, waitsForSystem }: PhoneState): boolean {
  return Boolean(isStarting || waitsForSystem)
}

/** Starts the phone anew. It is off its port until it has started. */
export async function restart(state: SharedState, changes: Partial<PhoneState>): Promise<void> {
  state.change({ ...changes, isStarting: true, restartedAt: Date.now() })
  await sleep(startTime)
  state.change({ isStarting: false })
}

/** Gives the phone its new system. */
export function installSystem(state: SharedState, { version, level, build }: Rom): void {
  erase(state, { waitsForSystem: false, softwareVersion: level ? `${version}/${level}` : version, build })
}

/** Has the phone erase itself. It keeps everything if it is taken off its cable meanwhile. */
export async function eraseItself({ state, unplugged }: Cable): Promise<void> {
  const gone = unplugged.then(() => Promise.reject(new Error('The phone was taken off its cable')))
  await Promise.race([sleep(erasingTime), gone])
  void sleep(leavingTime).then(() => erase(state))
}

/** Starts the phone as new. Nothing of its owner's is left on it. */
function erase(state: SharedState, changes: Partial<PhoneState> = {}): void {
  const { content, apps } = state.current
  const empty = Object.fromEntries(Object.keys(content).map(kind => [kind, { size: 0, quantity: 0 }]))
  void restart(state, {
    ...changes,
    content: empty as PhoneState['content'],
    apps: apps.filter(({ isSystemApp }) => isSystemApp),
    usbDebugging: false,
    trustsComputer: false,
    screenLock: false,
    notifications: [],
    permissions: {},
  })
}
