import { expect, test, vi } from 'vitest'
import { AudioOutput } from '#native'
import { apiRoot } from '../index.ts'
import { testPhone } from '../phone.testing.ts'

test('calls that answer once give a promise, conversations their emitter', async () => {
  const { api, requests, notifications } = testPhone({
    audio: command => (command === 2 ? 40 : undefined),
    connectivity: () => '35',
    sensor: () => new Promise(() => undefined),
  })
  expect(await api.audio.getDeviceVolume(AudioOutput.Loudspeaker)).toBe(40)
  await api.audio.setDeviceVolume(AudioOutput.Loudspeaker, 100)
  expect(requests.at(-1)).toMatchObject({ command: 4, data: { volumeLevelToSet: 100, audioSource: 1 } })
  await api.connectivity.getDeviceImei2()
  expect(requests.at(-1)?.data).toEqual({ subId: 1 })

  const measurement = api.sensor.getLightData(5000)
  measurement.callStop()
  await vi.waitFor(() => expect(notifications).toHaveLength(1))
  expect(requests.at(-1)?.data).toEqual({ durationMs: 5000 })
})

test('a refused call fails', async () => {
  const { api } = testPhone({ display: () => Promise.reject(new Error('no permission')) })
  await expect(api.display.getScreenBrightnessLevel()).rejects.toThrow('no permission')
  await expect(api.display.hideFullscreenBackground().promise()).rejects.toThrow('no permission')
})

test('calls of a service that the phone does not offer fail like any other', async () => {
  const { api } = testPhone({ host: () => undefined })
  const refusal = 'This phone does not offer the service "sensor"'
  expect(await api.sensor.isFingerprintSensorWorking().catch(error => error.message)).toBe(refusal)
  await expect(api.sensor.getLightData(1).promise()).rejects.toThrow(refusal)
})

test('every API object is there', () => {
  const names =
    'device configuration logging net language host connectivity audio camera display hid location notification power ' +
    'security sensor auth dataStore diagnostics guidance lrm packageManager permission storage thirdPartyConfiguration ' +
    'transfer update keystore errorReporting deviceManager'
  for (const name of names.split(' ')) {
    expect(apiRoot.api[name as keyof typeof apiRoot.api], name).toMatchObject({ apiName: name })
  }
})
