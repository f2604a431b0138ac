import { expect, test } from 'vitest'
import { VantrelEmitter } from '#native'
import './device-api.ts'
import { testPhone } from '../phone.testing.ts'

test('values are asked by code and answered by name', async () => {
  const { api, requests } = testPhone({
    device: (_, { values }) => ({ values: (values as { key: number }[]).map(({ key }) => ({ key, value: 'x' })) }),
  })

  const { values } = await api.device.info.get('', ['type', 'model', 8, { key: 'batteryInfo' }, 'unheardOf']).promise()
  expect(requests[0]?.data).toEqual({ values: [{ key: 0 }, { key: 3 }, { key: 8 }, { key: 8 }], deviceHandle: '' })
  expect(values.map(({ key }) => key)).toEqual(['type', 'model', 'batteryInfo', 'batteryInfo'])

  await api.device.settings.set('', [{ key: 'keepScreenOn', value: true }, { key: 'unheardOf' }]).promise()
  expect(requests[1]?.data.values).toEqual([{ key: 30, value: true }])
})

test('a refused request reaches the caller', async () => {
  const refusal = new Error('no permission')
  const { api } = testPhone({
    device: () => {
      throw refusal
    },
  })
  await expect(api.device.info.get('', ['model']).promise()).rejects.toBe(refusal)
  await expect(api.device.settings.get('', ['keepScreenOn']).promise()).rejects.toBe(refusal)
  await expect(api.device.control.execute('', 'scan').promise()).rejects.toBe(refusal)
})

test('control parameters travel as a list, those of a diagnostics test within it too', async () => {
  const { api, requests } = testPhone({ device: () => ({ result: {} }) })
  await api.device.control.execute('', 'browserLinking', { url: 'tel:611' }).promise()
  const parameters = [
    { key: 'testName', value: 't' },
    { key: 'params', value: { a: 1 } },
  ]
  await api.device.control.execute('', 'diagnosticsTestRun', parameters).promise()

  expect(requests.map(({ data }) => [data.code, data.params])).toEqual([
    [12, [{ key: 'url', value: 'tel:611' }]],
    [1, [parameters[0], { key: 'params', value: [{ key: 'a', value: 1 }] }]],
  ])
})

test('a middleware runs before the phone is asked, and can keep it from being asked', async () => {
  const { api, requests, notifications } = testPhone({ device: () => ({ result: { granted: true } }) })
  let allowed = new VantrelEmitter<unknown>()
  api.device.control.executeMiddleware('assertPermissions', () => allowed)

  const refused = api.device.control.execute('', 'assertPermissions')
  allowed.callDone(false)
  expect(await refused.promise()).toBe(false)
  expect(requests).toEqual([])

  allowed = new VantrelEmitter<unknown>()
  const told: unknown[] = []
  allowed.notify(data => void told.push(data))
  const granted = api.device.control.execute('', 'assertPermissions')
  await new Promise(resolve => setTimeout(resolve))
  granted.callNotify('hurry')
  allowed.callDone(true)
  expect(await granted.promise()).toEqual({ result: { granted: true } })
  expect(told).toEqual(['hurry'])
  expect(notifications).toEqual([])
})
