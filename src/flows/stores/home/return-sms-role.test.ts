import { expect, test, vi } from 'vitest'
import { answer, fakeApis, testDevice } from '../../toolkit/stage.testing.ts'
import { createDefaultSmsHandler } from '../../transfer/default-sms-handler.ts'
import { returnSmsRole } from './return-sms-role.ts'
import type { StoreTab } from './store-tab.ts'

test('a phone that was unplugged with the role for text messages gets it back once no journey runs on it', async () => {
  const phone = { hasRole: false, note: '' }
  const role = {
    transfer: {
      isDefaultSmsAppEnabled: async () => phone.hasRole,
      requestDefaultSmsApp: async () => {
        phone.hasRole = true
        return true
      },
      revertDefaultSmsApp: async () => {
        phone.hasRole = false
      },
    },
    dataStore: {
      databaseStorage: () => ({
        getByKey: () => answer(phone.note),
        setByKey: (_: string, value: string) => {
          phone.note = value
          return answer('modified')
        },
      }),
    },
  }
  fakeApis({ configuration: { getValue: () => answer(undefined) } })
  const plugIn = (serialNumber: string) => {
    const device = testDevice({ OS: 'Android' }, { ...role } as never, { properties: { serialNumber } })
    let runsAgent = false
    return Object.assign(device.api.qorFramework, {
      device,
      supports: async () => runsAgent,
      ensureFrameworkReady: vi.fn(() => {
        runsAgent = true
        return answer(true)
      }),
      removeFramework: vi.fn(async () => {}),
    })
  }
  const before = plugIn('A')
  before.ensureFrameworkReady()
  await (await createDefaultSmsHandler(before.device)).requestSmsOwnershipPermission('store')
  before.device.hasLeft = true

  const [other, back] = [plugIn('B'), plugIn('A')]
  const tab = (run?: object) => ({ run }) as StoreTab
  await returnSmsRole(tab(), other.device)
  await returnSmsRole(tab({}), back.device)
  expect([other, back].flatMap(({ ensureFrameworkReady }) => ensureFrameworkReady.mock.calls)).toEqual([])
  expect(phone).toEqual({ hasRole: true, note: 'store' })
  await returnSmsRole(tab(), back.device)
  expect(phone).toEqual({ hasRole: false, note: '' })
  expect(back.removeFramework).toHaveBeenCalledOnce()
})
