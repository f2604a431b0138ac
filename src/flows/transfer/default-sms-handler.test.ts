import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { deferred } from '#shared'
import { returnBorrowed } from '../home/start/return-borrowed.ts'
import { answer, failure, fakePhone, runFlow, testDevice } from '../toolkit/stage.testing.ts'
import { createDefaultSmsHandler, returnLeftSmsRole } from './default-sms-handler.ts'
import { tellOfKeptRole } from './tell-of-kept-role.ts'

const page = new EventTarget()
beforeEach(() => {
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page))
  vi.stubGlobal('removeEventListener', page.removeEventListener.bind(page))
  onTestFinished(() => void vi.unstubAllGlobals())
})

/** A phone that may give this app the role, and keeps notes. */
async function phone({ OS = 'Android', hasRole = false, note = '' } = {}) {
  const state = { hasRole, note }
  const transfer = {
    isDefaultSmsAppEnabled: vi.fn(async () => state.hasRole),
    requestDefaultSmsApp: vi.fn(async () => {
      state.hasRole = true
      return true
    }),
    revertDefaultSmsApp: vi.fn(async (): Promise<unknown> => {
      state.hasRole = false
      return true
    }),
  }
  const setByKey = vi.fn((_: string, value: string) => {
    state.note = value
    return answer('modified')
  })
  const dataStore = { databaseStorage: () => ({ getByKey: () => answer(state.note), setByKey }) }
  const device = testDevice({ OS }, { transfer, dataStore })
  return { device, state, transfer, setByKey, sms: await createDefaultSmsHandler(device) }
}

test('the role is noted before the phone is asked for it, and the note goes once it is back', async () => {
  const { sms, state, transfer } = await phone()
  transfer.requestDefaultSmsApp.mockImplementationOnce(async () => {
    expect(state.note).toBe('move')
    state.hasRole = true
    return true
  })
  expect(await sms.requestSmsOwnershipPermission('move')).toBe(true)
  expect(await sms.revertSmsOwnershipPermission()).toBe(true)
  expect(state).toEqual({ hasRole: false, note: '' })
  page.dispatchEvent(new Event('pagehide'))
  expect(transfer.revertDefaultSmsApp).toHaveBeenCalledOnce()
})

test.each(['iOS', 'Android'])('a phone that can keep no note, or has no such role, is not asked: %s', async OS => {
  const { sms, setByKey, transfer } = await phone({ OS })
  setByKey.mockReturnValue(failure(new Error('The storage is full')) as never)
  expect(await sms.requestSmsOwnershipPermission('move')).toBe(false)
  expect(transfer.requestDefaultSmsApp).not.toHaveBeenCalled()
})

test.each<[string, (transfer: Awaited<ReturnType<typeof phone>>['transfer']) => unknown, number]>([
  ['refuses three times', ({ revertDefaultSmsApp }) => revertDefaultSmsApp.mockResolvedValue(false), 3],
  ['lets the customer decline', ({ revertDefaultSmsApp }) => revertDefaultSmsApp.mockResolvedValue(true), 1],
  [
    'does not answer whether it has it back',
    ({ isDefaultSmsAppEnabled }) => isDefaultSmsAppEnabled.mockRejectedValue(new Error('busy')),
    1,
  ],
])('a phone that %s keeps the note', async (_, hinder, times) => {
  const { sms, state, transfer } = await phone()
  await sms.requestSmsOwnershipPermission('move')
  hinder(transfer)
  expect(await sms.revertSmsOwnershipPermission()).toBe(false)
  expect(transfer.revertDefaultSmsApp).toHaveBeenCalledTimes(times)
  expect(state.note).toBe('move')
  page.dispatchEvent(new Event('pagehide'))
  expect(transfer.revertDefaultSmsApp, 'at once where the app is closed').toHaveBeenCalledTimes(times + 1)
})

test('a phone from which this app was taken keeps the note', async () => {
  const { device, sms, state } = await phone()
  await sms.requestSmsOwnershipPermission('store')
  device.api.qorFramework.vantrel.api = {} as never
  expect(await sms.revertSmsOwnershipPermission()).toBe(false)
  expect(state.note).toBe('store')
})

test('a customer whose phone keeps this app can try again until it does not', async () => {
  const { sms, state, transfer } = await phone({ hasRole: true, note: 'move' })
  transfer.revertDefaultSmsApp.mockResolvedValueOnce(true)
  const customer = runFlow(async toolkit => tellOfKeptRole(toolkit as never, sms, {}), {})
  ;(await customer.sees('Prompt')).done({ optionSelected: 'retry' })
  ;(await customer.sees('Prompt')).done({ optionSelected: 'retry' })
  await customer.result
  expect(state).toEqual({ hasRole: false, note: '' })
})

test('a role that the customer gives only once nothing needs it goes back, unless another move needs it by then', async () => {
  const { sms, state, transfer } = await phone()
  const askOwner = async () => {
    const allowed = deferred()
    transfer.requestDefaultSmsApp.mockImplementationOnce(async () => {
      await allowed.promise
      state.hasRole = true
      return true
    })
    const asked = sms.requestSmsOwnershipPermission('move')
    await vi.waitFor(() => expect(state.note).toBe('move'))
    await new Promise(resolve => setTimeout(resolve))
    return { asked, allow: allowed.resolve }
  }
  const first = await askOwner()
  transfer.revertDefaultSmsApp.mockResolvedValueOnce(true)
  const isBack = sms.revertSmsOwnershipPermission()
  first.allow()
  expect(await isBack, 'whoever has left hears that the phone keeps it').toBe(false)
  expect(await sms.revertSmsOwnershipPermission()).toBe(true)
  expect(state).toEqual({ hasRole: false, note: '' })

  const second = await askOwner()
  void sms.revertSmsOwnershipPermission()
  const again = sms.requestSmsOwnershipPermission('move')
  second.allow()
  expect(await again).toBe(true)
  expect(state).toEqual({ hasRole: true, note: 'move' })
  expect(transfer.requestDefaultSmsApp, 'its owner is asked once').toHaveBeenCalledTimes(2)
})

test('a phone on which the app was started anew is asked anew', async () => {
  const { device, sms, transfer } = await phone()
  transfer.requestDefaultSmsApp.mockReturnValueOnce(new Promise(() => {}))
  void sms.requestSmsOwnershipPermission('store')
  await vi.waitFor(() => expect(transfer.requestDefaultSmsApp).toHaveBeenCalledOnce())
  const { vantrel } = device.api.qorFramework
  Object.assign(vantrel, { api: { ...vantrel.api } })
  expect(await (await createDefaultSmsHandler(device)).requestSmsOwnershipPermission('store')).toBe(true)
})

test.each([
  ['move', true, { hasRole: true, note: 'move' }],
  ['store', true, { hasRole: false, note: '' }],
  ['store', false, { hasRole: false, note: 'store' }],
])('what a %s has left behind goes back at the next start, or at a counter: %s', async (note, hasRole, atCounter) => {
  const { device, state } = await phone({ note, hasRole })
  await returnLeftSmsRole(device, 'store')
  expect(state).toEqual(atCounter)
  fakePhone({ device })
  await returnBorrowed()
  expect(state, 'the phone may still be asking for it').toEqual({ hasRole: false, note: hasRole ? '' : note })
})
