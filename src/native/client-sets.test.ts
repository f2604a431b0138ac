import { expect, it, vi } from 'vitest'
import {
  buildClientSet,
  clientSets,
  endStart,
  initializeNativeClientSets,
  lacksServices,
  transportErrorEmitter,
} from './client-sets.ts'
import { failedEmitter } from './emitter.ts'
import { registerNativeSets } from './native-configuration.ts'
import { fromURL, fromURLs, getNativeSet, getUrlScheme } from './service-client-factory.ts'
import { ServiceTransportFactory } from './service-transport-factory.ts'
import { readyTransport, TestTransport } from './transport.testing.ts'

class Reachable extends TestTransport {
  static override readonly transportName = 'reachable'
}
class Unreachable extends TestTransport {
  protected override initializeAsClient = () => failedEmitter(new Error('nobody there'))
}
ServiceTransportFactory.add('reachable', Reachable)
ServiceTransportFactory.add('unreachable', Unreachable)
ServiceTransportFactory.add('reachable', Unreachable)

it('makes the first transport that it knows, and one whose calls fail where it knows none', async () => {
  const create = ServiceTransportFactory.fromTransportsConnectionInfo
  expect(create([{ name: 'bluetooth' }, { name: 'reachable' }])).toBeInstanceOf(Reachable)
  expect(ServiceTransportFactory.create({ name: 'webSocket' }).transportName).toBe('webSocket')
  const set = buildClientSet({ power: [{ name: 'bluetooth' }] })
  await expect(set.power.isPowerSaveModeEnabled().promise()).rejects.toThrow('The service "power" is not connected')
})

it('answers calls made before the configuration came, and connects the phone’s own services once', async () => {
  const early = clientSets.default.power.isPowerSaveModeEnabled()
  const unanswered = clientSets.default.audio.isVibratorAvailable()
  const [first, second, another] = [readyTransport(), readyTransport(), readyTransport()]
  initializeNativeClientSets({
    default: { power: first, mtp: [{ name: 'reachable' }], nonsense: [{ name: 'x' }], audio: [] },
  })
  initializeNativeClientSets({ default: { power: second }, kiosk: { power: another } })
  await vi.waitFor(() => expect(first.sent).toHaveLength(1))
  first.answer(true)
  expect(await early.promise()).toBe(true)
  expect(clientSets.default.power.serviceTransport).toBe(first)
  await expect(unanswered.promise()).rejects.toThrow('The service "audio" is not connected')
  expect(clientSets.default).not.toHaveProperty('mtp')
  expect(clientSets.default).not.toHaveProperty('nonsense')
  expect(clientSets.kiosk?.power.serviceTransport).toBe(another)

  const late = readyTransport()
  initializeNativeClientSets({ default: { audio: late } })
  expect(clientSets.default.audio.serviceTransport).toBe(late)
})

it('reports lasting trouble with the transports, from the third failure without a reconnection', () => {
  const [report, recovered] = [vi.fn(), vi.fn()]
  transportErrorEmitter.error(report).recovered(recovered)
  const set = buildClientSet({ power: [{ name: 'unreachable' }], audio: [{ name: 'unreachable' }] })
  expect(report).not.toHaveBeenCalled()
  set.power.serviceTransport.callReconnected()
  expect(recovered).not.toHaveBeenCalled()
  set.audio.serviceTransport.callReconnected()
  expect(recovered).toHaveBeenCalledOnce()
  buildClientSet({ power: [{ name: 'unreachable' }], audio: [{ name: 'unreachable' }] })
  expect(report).not.toHaveBeenCalled()
  buildClientSet({ power: [{ name: 'unreachable' }] })
  expect(report).toHaveBeenCalledExactlyOnceWith(new Error('Cannot connect to transport'))

  expect(lacksServices()).toBe(true)
  endStart()
  expect(recovered).toHaveBeenCalledTimes(2)
  buildClientSet({ power: [{ name: 'unreachable' }] })
  expect(report).toHaveBeenCalledTimes(2)
  expect(lacksServices()).toBe(false)
})

it('finds clients by service address', () => {
  registerNativeSets({ Host1: { packageManager: [{ name: 'bluetooth' }, { name: 'reachable' }] } })
  const address = 'webSocket+packageManager://Host1'
  const client = getNativeSet('HOST1')?.packageManager
  expect(client?.serviceTransport).toBeInstanceOf(Reachable)
  expect(fromURL(address)).toBe(client)
  expect(fromURL('packageManager://host1')).toBe(client)

  const elsewhere = `${address}?connectionInfo=${encodeURIComponent('{"name":"reachable"}')}`
  expect(fromURL(elsewhere)).not.toBe(fromURL(elsewhere))
  expect(fromURL(`${address}?connectionInfo=nonsense`)?.serviceTransport.transportName).toBe('null')

  expect(fromURLs([address, 'x+power://host1', 'x+power://unknown', 'no address'])).toEqual({ packageManager: client })
  expect(getUrlScheme(address)).toBe('webSocket+packageManager')
  expect(getUrlScheme('no address')).toBeUndefined()
  expect(fromURL('packageManager:host1')).toBeUndefined()
})

it('finds clients in browsers that know hosts only in web addresses', () => {
  registerNativeSets({ computer: { adb: [{ name: 'reachable' }] } })
  class OlderURL extends URL {
    override get hostname() {
      return this.protocol === 'http:' ? super.hostname : ''
    }
  }
  vi.stubGlobal('URL', OlderURL)
  expect(fromURL('adb://computer/1.1')).toBe(getNativeSet('computer')?.adb)
})
