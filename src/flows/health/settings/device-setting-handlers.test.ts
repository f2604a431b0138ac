import { expect, test, vi } from 'vitest'
import { DeviceResponseCodes } from '#native'
import { answer, failure, fakeApis, fakePhone, testDevice } from '../../toolkit/stage.testing.ts'
import { deviceSettingHandlers } from './device-setting-handlers.ts'

test('without an answer the app needs no update, nor does a phone that the cloud has not told of', async () => {
  const isUpToDate = vi.fn().mockRejectedValue('offline').mockRejectedValueOnce('offline').mockResolvedValueOnce(false)
  const checkForUpdate = vi
    .fn()
    .mockReturnValueOnce(answer({ hasUpdate: true }))
    .mockReturnValueOnce(failure('offline'))
  const device = testDevice({ Make: 'Aldermoor', Model: 'AM-720', OSVersion: '14', OS: 'android' })
  Object.assign(device.api, { qorCloud: { isUpToDate } })
  fakePhone({ device })
  fakeApis({ update: { checkForUpdate } })

  const { isUpToDate: phone, appUpToDate: newerApp } = deviceSettingHandlers
  expect([await phone.get(device), await newerApp.get()]).toEqual([true, true])
  expect(isUpToDate).toHaveBeenCalledWith('Aldermoor', 'AM-720', '14', 'android')
  expect([await phone.get(device), await newerApp.get()]).toEqual([false, false])
  expect(await phone.get(device), 'what it told last').toBe(false)
})

test('the screen is optimised, and a time-out that is shorter stays', async () => {
  const phone = { timeout: 30_000, isAuto: false, isLive: true }
  const setScreenTimeout = vi.fn(async (timeout: number) => void Object.assign(phone, { timeout }))
  const device = testDevice(
    {},
    {
      display: {
        getScreenTimeout: async () => phone.timeout,
        setScreenTimeout,
        getAutoBrightnessState: async () => phone.isAuto,
        setAutoBrightnessState: async isAuto => void Object.assign(phone, { isAuto }),
        isLiveWallpaperExists: async () => phone.isLive,
        resetLiveWallpaper: async () => void Object.assign(phone, { isLive: false }),
      },
    },
  )
  const { optimizeScreenSettings } = deviceSettingHandlers
  expect(await optimizeScreenSettings.set(device)).toBe(true)
  expect(phone).toEqual({ timeout: 30_000, isAuto: true, isLive: false })
  phone.timeout = 600_000
  await optimizeScreenSettings.set(device)
  expect(await optimizeScreenSettings.get(device)).toMatchObject({ displayScreenOffTimeout: 60_000 })
})

test('a coded switch is turned on the phone that is meant, and a refusal is told', async () => {
  let isOn = true
  const answers = [{}, { errorCode: DeviceResponseCodes.MissingPermissions }]
  const settings = {
    get: () => answer({ values: [{ value: String(isOn) }] }),
    set: (_: string, [{ value }]: [{ value: unknown }]) => {
      const given = answers.shift()
      if (!given?.errorCode) isOn = value === 'true'
      return answer({ values: [given] })
    },
  }
  const device = testDevice({}, { device: { settings } })
  const { connectivityHotSpot } = deviceSettingHandlers
  expect(await connectivityHotSpot.set(device, {})).toBe(true)
  expect(await connectivityHotSpot.get(device)).toBe(false)
  await expect(connectivityHotSpot.set(device, {})).rejects.toThrow('MissingPermissions')
})

test.each([
  [true, true],
  [{ enable: true }, true],
  [{ enable: false }, false],
  [false, false],
])('configuration switches roaming with %o', async (value, isOn) => {
  const setDataRoamingState = vi.fn(async () => true)
  const device = testDevice({}, { connectivity: { setDataRoamingState } })
  await deviceSettingHandlers.connectivityDataRoamingEnabled.set(device, value)
  expect(setDataRoamingState).toHaveBeenCalledWith(isOn)
})
