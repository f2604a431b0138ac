import { expect, test, vi } from 'vitest'
import { answer, failure, fakeApis, fakePhone, testDevice } from '../../toolkit/stage.testing.ts'
import { deviceSettingHandlers } from './device-setting-handlers.ts'

test('without an answer, neither the phone nor the app needs an update', async () => {
  const isUpToDate = vi.fn().mockResolvedValueOnce(false).mockRejectedValueOnce('offline')
  const checkForUpdate = vi
    .fn()
    .mockReturnValueOnce(answer({ hasUpdate: true }))
    .mockReturnValueOnce(failure('offline'))
  const device = testDevice({ Make: 'Aldermoor', Model: 'AM-720', OSVersion: '14', OS: 'android' })
  Object.assign(device.api, { qorCloud: { isUpToDate } })
  fakePhone({ device })
  fakeApis({ update: { checkForUpdate } })

  const { isUpToDate: phone, appUpToDate: newerApp } = deviceSettingHandlers
  expect([await phone.get(device), await newerApp.get()]).toEqual([false, true])
  expect(isUpToDate).toHaveBeenCalledWith('Aldermoor', 'AM-720', '14', 'android')
  expect([await phone.get(device), await newerApp.get()]).toEqual([true, false])
})
