import { expect, test, vi } from 'vitest'
import { LinkType } from '#device'
import { fakePhone, testDevice } from '../../toolkit/stage.testing.ts'
import { pairDevice } from './pair-device.ts'

test.each([
  ['fails', () => Promise.reject(new Error('no group'))],
  ['gives a link that does not answer', async () => ({ ping: async () => false, close() {} })],
])(
  'two Androids leave their groups and use their network where Wi-Fi Direct %s',
  async (_, linkDeviceTroughWifiDirect) => {
    fakePhone()
    const overNetwork = { ping: async () => true }
    const phone = () => {
      const transfer = {
        supportsWifiDirect: async () => true,
        wifiDirectCreateDestroyGroup: vi.fn(async () => true),
        linkDeviceTroughWifiDirect,
        linkDevice: vi.fn(async () => overNetwork),
      }
      return Object.assign(testDevice({ OS: 'Android' }), { api: { transfer } })
    }
    const [source, target] = [phone(), phone()]
    const store = { prompts: {}, requiredPermissions: { wifiDirect: [] } }
    const { signal } = new AbortController()
    const link = await pairDevice({ source, target, store, isHotspotSession: false, toolkit: {}, signal } as never)
    expect(link).toBe(overNetwork)
    expect(source.api.transfer.linkDevice).toHaveBeenCalledWith(target, LinkType.LAN)
    for (const { api } of [source, target])
      expect(api.transfer.wifiDirectCreateDestroyGroup).toHaveBeenCalledWith(false, signal)
  },
)

test('both phones leave the group of an attempt that is called off, and try nothing else', async () => {
  fakePhone()
  const over = new AbortController()
  const phone = () => {
    const transfer = {
      supportsWifiDirect: async () => true,
      wifiDirectCreateDestroyGroup: vi.fn(async () => true),
      linkDeviceTroughWifiDirect: vi.fn(() => new Promise(() => {})),
      linkDevice: vi.fn(),
    }
    return Object.assign(testDevice({ OS: 'Android' }), { api: { transfer } })
  }
  const [source, target] = [phone(), phone()]
  const store = { prompts: {}, requiredPermissions: { wifiDirect: [] } }
  const pair = { source, target, store, isHotspotSession: false, toolkit: {}, signal: over.signal }
  const link = pairDevice(pair as never)
  await vi.waitFor(() => expect(source.api.transfer.linkDeviceTroughWifiDirect).toHaveBeenCalled())
  over.abort()
  expect(await link).toBeUndefined()
  for (const { api } of [source, target]) expect(api.transfer.wifiDirectCreateDestroyGroup).toHaveBeenCalledOnce()
  expect(source.api.transfer.linkDevice).not.toHaveBeenCalled()
})
