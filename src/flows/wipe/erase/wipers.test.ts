import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deferred } from '#shared'
import type { GatheredDeviceDetails } from '../../toolkit/index.ts'
import { answer, failure, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { wipeMachine } from './wipe-machine.ts'
import { createWipeReporter } from './wipe-reporter.ts'

// A store's computer with a phone on its cable.

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const never = () => answer(new Promise(() => {}))
const done = () => answer(undefined)

function wipe(os: string, make: string, kits: object, trustTimeoutMs?: number) {
  const device = testDevice({}, {}, { isDefaultDevice: () => false })
  Object.assign(device.api, {
    acm: { features: { Write: 1 }, supports: async () => make === 'Samsung' },
    samsung: { features: { Wipe: 1 }, supports: async () => true },
    ...kits,
  })
  const details = { deviceInfo: { os, make, imageUrl: '' }, networkInfo: {} } as GatheredDeviceDetails
  const { logger, records } = testLogger()
  const pages: unknown[][] = []
  const input = {
    deviceManager: { device: () => device, trustedDevice: () => device, deviceDetails: () => details },
    logger: createWipeReporter(logger),
    stateViewHandler: {
      update: (state: string, _: unknown, extra?: unknown) => pages.push(extra ? [state, extra] : [state]),
      once: async () => 'continue',
    },
    variant: { id: 'store', trustTimeoutMs },
  }
  const toolkit = { input, action: (promise: unknown) => promise, signal: new AbortController().signal }
  const outcome = wipeMachine(toolkit as never)
  outcome.catch(() => {})
  const told = () =>
    records.flatMap(({ type, data }) => {
      const { method, success } = Object(data)
      return method ? [[type.replace('device_activity_', ''), method, success].filter(part => part !== undefined)] : []
    })
  return { device, outcome, pages, told }
}

test('the way of the maker comes first, and the clerk helps where that does not work', async () => {
  const android = { wipe: vi.fn(done) }
  const samsung = { features: { Wipe: 1 }, supports: async () => true, wipe: done }
  const easy = wipe('Android', 'Samsung', { android, samsung })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await easy.outcome).toEqual({ success: true })
  expect(easy.told()).toEqual([
    ['wipe_start', 'factory-reset-samsung'],
    ['wipe_end', 'factory-reset-samsung', true],
    ['wipe_end', 'adb-agent', true],
  ])
  expect(android.wipe).not.toHaveBeenCalled()

  const stuck = wipe('Android', 'Samsung', { android, samsung: { ...samsung, wipe: never } })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await stuck.outcome).toEqual({ success: true })
  expect(stuck.told()).toEqual([
    ['wipe_start', 'factory-reset-samsung'],
    ['wipe_end', 'factory-reset-samsung', false],
    ['wipe_end', 'adb-agent', false],
    ['wipe_start', 'adb-agent'],
    ['wipe_end', 'adb-agent', true],
  ])

  const refused = wipe('Android', 'Aldermoor', { android: { wipe: () => failure(new Error('unauthorized')) } })
  expect(await refused.outcome).toEqual({ success: false })
  expect(refused.pages.at(-1)).toEqual(['androidWipeFailed'])
})

test('a phone that leaves its cable before it has answered is not erased in another way', async () => {
  const android = { wipe: vi.fn(done) }
  const lost = deferred<void>()
  const samsung = { features: { Wipe: 1 }, supports: async () => true, wipe: () => answer(lost.promise) }
  const { device, outcome, pages, told } = wipe('Android', 'Samsung', { android, samsung })
  device.hasLeft = true
  lost.reject(new Error('left'))
  expect(await outcome).toEqual({ success: false })
  expect([pages.at(-1), told().at(-1)]).toEqual([['androidWipeFailed'], ['wipe_end', 'adb-agent', false]])
  expect(android.wipe).not.toHaveBeenCalled()
})

/** A phone that trusts the computer and is active, but for what the test says. */
const apple = (differences = {}) => ({
  getTrustedState: () => answer(true),
  getLockdownValue: () => answer('Activated'),
  activate: done,
  wipeDevice: done,
  ...differences,
})

test('an Apple phone is erased once it trusts the computer', async () => {
  const monitor = { paired: (listener: () => void) => setTimeout(listener, 3000), callStop: vi.fn() }
  const kit = apple({ getTrustedState: () => answer(false), monitor: () => monitor })
  const trusting = wipe('iOS', 'Apple', { apple: kit }, 5000)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await trusting.outcome).toEqual({ success: true })
  expect(trusting.pages.flat()).toEqual([
    'appleWipeStarting',
    'applePendingTrust',
    'appleWipingDevice',
    'appleWipeSuccess',
  ])
  expect(monitor.callStop).toHaveBeenCalledOnce()

  const late = wipe('iOS', 'Apple', { apple: kit }, 2000)
  await vi.advanceTimersByTimeAsync(60_000)
  await expect(late.outcome).rejects.toThrow('trust')
})

test.each([
  ['locked to its owner', new Error('activation failed: 2'), 'failedFMiP'],
  ['offline', new Error('activation failed: 12'), 'failed'],
])('an Apple phone that is %s stays as it is', async (_, error, reason) => {
  const wipeDevice = vi.fn()
  const kit = apple({ getLockdownValue: () => answer('Unactivated'), activate: () => failure(error), wipeDevice })
  const { outcome, pages, told } = wipe('iOS', 'Apple', { apple: kit })
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await outcome).toEqual({ success: false })
  expect(pages.at(-1)).toEqual(['appleActivationFailed', reason])
  expect(told().at(-1)).toEqual(['wipe_end', 'ios', false])
  expect(wipeDevice).not.toHaveBeenCalled()
})
