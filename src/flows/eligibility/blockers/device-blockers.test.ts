import { expect, test } from 'vitest'
import { DeviceLockKind } from '#shared'
import { testDevice } from '../../toolkit/stage.testing.ts'
import type { BlockerOptions } from './blocker.ts'
import { blockerRegistry } from './device-blockers.ts'

const { FMIP, FRP, PinLock } = DeviceLockKind

test.each<[lock: DeviceLockKind, OS: string, options: Omit<BlockerOptions, 'signal'>]>([
  [FMIP, 'iOS', { tetheredDevice: true }],
  [FRP, 'Android', {}],
  [FRP, 'Android', { noFramework: { android: true } }],
  [PinLock, 'iOS', {}],
])('a phone that came off its cable may still have its %s lock', async (lock, OS, options) => {
  const isUnplugged = async () => {
    throw new Error('The phone is not there')
  }
  const apple = { features: { Query: 0 }, supports: async () => OS === 'iOS' }
  const qorFramework = {
    features: {},
    supports: async () => true,
    ensureFrameworkReady: () => ({ promise: isUnplugged }),
  }
  const device = testDevice({ OS }, {}, { isDefaultDevice: () => false, api: { apple, qorFramework } })
  const { signal } = new AbortController()
  expect(await blockerRegistry[lock]?.(device, { ...options, signal }).shouldBlock()).toBe(true)
})

test.each([
  ['has the lock', { value: true }, true],
  ['has none', { value: false }, false],
  ['knows no such lock', { errorCode: 2 }, false],
])('a phone that says it %s is believed', async (_, answer, isLocked) => {
  const settings = { get: () => ({ promise: async () => ({ values: [answer] }) }) }
  const qorFramework = { features: {}, supports: async () => false, vantrel: { api: { device: { settings } } } }
  const device = testDevice({ OS: 'Android' }, {}, { api: { qorFramework } })
  const { signal } = new AbortController()
  expect(await blockerRegistry[FRP]?.(device, { signal }).shouldBlock()).toBe(isLocked)
})
