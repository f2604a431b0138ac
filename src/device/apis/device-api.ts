import {
  type ClientSet,
  DeviceRequestInfoCodes,
  DeviceRequestSettingsCodes,
  emitterCoroutine,
  VantrelEmitter,
} from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import { toCodedEntries, toNamedValues, type WantedValue } from '../model/coded-values.ts'
import { DeviceControlApi } from '../model/device-control.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    device: DeviceApi
  }
}

/** Facts that the phone tells about itself. */
export class DeviceInfoApi {
  readonly types = DeviceRequestInfoCodes

  constructor(private readonly clients: ClientSet) {}

  get(deviceHandle: DeviceHandle, wanted: WantedValue[]) {
    return emitterCoroutine(async () => {
      const asked = toCodedEntries(this.types, wanted)
      return toNamedValues(this.types, await this.clients.device.info.get(deviceHandle ?? undefined, asked).promise())
    })
  }
}

/** Settings of the phone, to read and to change. */
export class DeviceSettingsApi {
  readonly types = DeviceRequestSettingsCodes

  constructor(private readonly clients: ClientSet) {}

  get(deviceHandle: DeviceHandle, wanted: WantedValue[]) {
    return this.request('get', deviceHandle, wanted)
  }

  set(deviceHandle: DeviceHandle, values: WantedValue[]) {
    return this.request('set', deviceHandle, values)
  }

  private request(operation: 'get' | 'set', deviceHandle: DeviceHandle, wanted: WantedValue[]) {
    return emitterCoroutine(async () => {
      const asked = toCodedEntries(this.types, wanted)
      const call = this.clients.device.settings[operation](deviceHandle ?? undefined, asked)
      return toNamedValues(this.types, await call.promise())
    })
  }
}

/** Names one phone of several; none stands for the phone that the API reaches. */
type DeviceHandle = string | null | undefined

/** Announces a device of its own making; nothing listens to it yet. */
export class DeviceRegisterApi {
  register() {
    return new VantrelEmitter<unknown, { data: unknown; send: unknown; stop: unknown }>([
      { name: 'data', role: 'event' },
      { name: 'send', role: 'notify' },
      { name: 'stop', role: 'notify' },
    ])
  }
}

/** The phone's facts and settings, and what it can be asked to do, each by name or by code. */
export class DeviceApi extends BridgeApi {
  static override readonly apiName = 'device'
  readonly info = new DeviceInfoApi(this._clients)
  readonly settings = new DeviceSettingsApi(this._clients)
  readonly control = new DeviceControlApi(this._clients)
  readonly registration = new DeviceRegisterApi()

  getHandle() {
    return this._clients.device.getHandle()
  }

  /** Gives the back button its usual effect again. */
  enableBackButtonBehavior(): Promise<unknown> {
    return this._clients.device.handleBackButtonBehavior(true).promise()
  }

  disableBackButtonBehavior(): Promise<unknown> {
    return this._clients.device.handleBackButtonBehavior(false).promise()
  }
}
registerApi(DeviceApi)
