import { sleep } from '#shared'
import type { PhoneState, SharedState } from '../phone/phone-state.ts'
import type { Rom } from './rom-catalogue.ts'

const startTime = 1000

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

/** Starts the phone as new. Nothing of its owner's is left on it. */
export function erase(state: SharedState, changes: Partial<PhoneState> = {}): void {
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
