import { expect, it } from 'vitest'
import { DeviceQueryField as Fact } from '#shared'
import '../index.ts'
import { type CloudRequest, startCloud } from '../cloud.testing.ts'

/** Searches in a service that knows these codes by model, and these prices by code. */
async function search(codes: Record<string, string[]>, prices: Record<string, number> = {}) {
  const answer = ({ query, variables }: CloudRequest) => {
    const { searchAttributes, device } = variables as Record<string, Record<string, string> | undefined>
    if (query.includes('deviceInitialPrice')) {
      return { deviceInitialPrice: { price: prices[device?.code ?? ''], currency: 'GBP' } }
    }
    const found = codes[searchAttributes?.model ?? '']
    return { deviceCodes: found ? { devices: found.map(code => ({ code })) } : { error: 'Closed' } }
  }
  const cloud = await startCloud(answer, { devices: { friendlyName: 'Seven', model: 'AM720' } })
  const { [Fact.TradeinOfferAvailable]: offer } = await cloud.api.deviceManager.defaultDevice.query([
    Fact.TradeinOfferAvailable,
  ])
  return { offer, requests: cloud.cloudRequests }
}

it('the best price among all names of the device wins, the catalogue’s own name first', async () => {
  const codes = { 'AM-720': ['c'], Seven: ['b'], AM720: ['a', 'worthless'] }
  const { offer, requests } = await search(codes, { a: 90, b: 120, c: 120 })
  expect(offer).toEqual({ isSupported: true, payload: { price: 120, currency: 'GBP', code: 'b' } })
  expect(requests[0]).toMatchObject({
    variables: { searchAttributes: { make: 'Aldermoor', model: 'AM-720', capacity: '0GB' } },
    headers: { 'x-api-key': 'trade-in-key' },
  })
  expect(requests[0]?.headers).not.toHaveProperty('authorization')
})

it('a device that nobody buys has no price, and a search that breaks off tells why', async () => {
  const none = { 'AM-720': [], Seven: [], AM720: [] }
  const nothing = await search(none)
  expect(nothing.offer).toEqual({ isSupported: false, payload: {} })
  expect(nothing.requests).toHaveLength(3)

  const worthless = await search({ ...none, Seven: ['b'] })
  expect(worthless.offer).toEqual({ isSupported: false, payload: { price: 0, currency: '', code: '' } })

  const broken = await search({ 'AM-720': [] })
  expect(broken.offer).toEqual(new Error('Closed'))
})
