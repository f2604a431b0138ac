import { afterEach, describe, expect, it, vi } from 'vitest'
import {
  type ClientSet,
  ConnectivityRequest,
  createServiceClient,
  DeviceFrameworkRequest,
  DeviceRequestInfo,
  type OutgoingRecord,
  ServiceTransport,
  VantrelEmitter,
} from '#native'
import { DeviceQueryField as Field } from '#shared'
import { createApiFacade, Device } from '../index.ts'
import { createNode } from '../model/device-node.ts'
import { testPhone } from '../phone.testing.ts'
import { FrameworkKitFeature } from './framework-kit.ts'

afterEach(() => void vi.useRealTimers())

describe('the phone that runs the app', () => {
  const information: Record<number, unknown> = {
    1: '356938035643809',
    2: '',
    5: '14/34',
    18: '{"SSID":"Home"}',
    22: 'false',
  }

  /** A phone whose connectivity service answers so. */
  function phone(connectivity: Record<number, () => unknown>) {
    const { api } = testPhone({
      connectivity: command => connectivity[Number(command)]?.(),
      device: (command, { values }) => ({
        values: (values as { key: number }[]).map(({ key }) => ({
          key,
          errorCode: information[key] === '' ? 1 : undefined,
          value: command === DeviceRequestInfo.Get ? information[key] : 'true',
        })),
      }),
      host: () => ({ frameworkId: 'F1', version: '10.2.3.4567' }),
    })
    return api.deviceManager.defaultDevice
  }

  it('tells its facts, each from where it is kept', async () => {
    const device = phone({
      [ConnectivityRequest.GetMobileConnectionInfo]: () => ({ phoneNumber: '+15550100' }),
      [ConnectivityRequest.GetDeviceIMEI]: () => '49015420323751',
    })
    // The phone refuses to tell its maker, which is left to others.
    const fields = [Field.Make, Field.IMEI, Field.IMEI2, Field.MSISDN, Field.OSVersion, Field.ConnectivityWifiInfo]
    expect(await device.query([...fields, Field.AndroidRooted, Field.GoogleFRPEnabled, Field.FrameworkId])).toEqual({
      [Field.IMEI]: '356938035643809',
      [Field.IMEI2]: '490154203237518',
      [Field.MSISDN]: '+15550100',
      [Field.OSVersion]: '14/34',
      [Field.ConnectivityWifiInfo]: { SSID: 'Home' },
      [Field.AndroidRooted]: false,
      [Field.GoogleFRPEnabled]: true,
      [Field.FrameworkId]: 'F1',
    })
    expect(await device.api.qorFramework.ensureFrameworkReady().promise()).toBe(true)
  })

  it('looks for its number among the network information when the SIM card does not tell it in time', async () => {
    vi.useFakeTimers()
    information[26] = '{"PhoneNumber":"+15550111"}'
    const device = phone({
      [ConnectivityRequest.GetMobileConnectionInfo]: () => new Promise(() => {}),
      [ConnectivityRequest.GetDeviceIMEI]: () => Promise.reject(new Error('no second SIM card')),
    })
    const facts = device.query([Field.MSISDN, Field.IMEI2])
    await vi.advanceTimersByTimeAsync(2000)
    expect(await facts).toEqual({ [Field.MSISDN]: '+15550111' })
  })
})

describe('a phone on a cable', () => {
  /** The store computer's own service: it passes requests on to the phone, which tells its name. */
  class StoreComputer extends ServiceTransport {
    static override readonly transportName = 'storeComputer'
    isReady = true
    private subscription = ''

    protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
      if ('request' in record) queueMicrotask(() => this.answer(record.context, record.request))
      return VantrelEmitter.immediate(undefined)
    }

    /** The phone has left its cable. */
    unplug() {
      this.onResponse({ context: this.subscription, role: 'done', name: 'done', data: undefined })
    }

    private answer(context: string, { command, data }: { command: number | string; data: Record<string, unknown> }) {
      if (command === DeviceFrameworkRequest.RegisterResponseHandler) {
        this.subscription = context
        return
      }
      if (command === DeviceFrameworkRequest.SendRequest) {
        const { context: ofPhone, service } = data.request as { context: string; service: string }
        const answer = { context: ofPhone, role: 'done', name: 'done', data: { service, handle: data.deviceHandle } }
        this.onResponse({ context: this.subscription, role: 'event', name: 'response', data: answer })
      }
      this.onResponse({ context, role: 'done', name: 'done', data: this.isReady })
    }
  }

  it('has its API objects once the framework runs on it', async () => {
    const computer = new StoreComputer()
    const deviceFramework = createServiceClient('deviceFramework', computer)
    deviceFramework.initialize()
    const clients = { deviceFramework, host: createServiceClient('host') } as ClientSet
    const device = new Device(
      clients,
      createApiFacade(clients),
      { deviceFramework: 'usb://7' },
      createNode({ portId: 7 }),
    )
    const kit = device.api.qorFramework
    expect(await kit.supports(FrameworkKitFeature.Query)).toBe(false)

    computer.isReady = false
    await expect(kit.ensureFrameworkReady().promise()).rejects.toThrow('could not be loaded or launched')
    computer.isReady = true
    expect(await kit.ensureFrameworkReady().promise()).toBe(true)
    expect(await kit.supports([FrameworkKitFeature.Vantrel, FrameworkKitFeature.Query])).toBe(true)

    const { api } = kit.vantrel
    expect(await api.host.getFrameworkInfo().promise()).toEqual({ service: 'host', handle: 'usb://7' })
    await kit.ensureFrameworkReady().promise()
    expect(kit.vantrel.api).toBe(api)
    deviceFramework.callReconnected()
    await kit.ensureFrameworkReady().promise()
    expect(kit.vantrel.api).not.toBe(api)
    computer.unplug()
    kit.needToRegister = false
    deviceFramework.callReconnected()
    expect(kit.needToRegister, 'a phone that has left is told nothing, and so not kept').toBe(false)
    kit.needToRegister = true
    const late = kit.vantrel.api.host.getFrameworkInfo().promise()
    await expect(late).rejects.toThrow('can’t be reached over its cable any more')
    await kit.ensureFrameworkReady().promise()
    expect(await kit.vantrel.api.host.getFrameworkInfo().promise()).toMatchObject({ service: 'host' })

    await kit.removeFramework()
    expect(await kit.supports(FrameworkKitFeature.Vantrel)).toBe(false)
  })
})
