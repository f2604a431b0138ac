import { type ClientSet, createServiceClient, emitterCoroutine, VantrelEmitter } from '#native'
import type { DeviceQueryField } from '#shared'
import { type ApiFacade, createApiFacade, type VantrelInstance } from '../facade/api-facade.ts'
import type { DeviceFacts } from '../model/device-facts.ts'
import { type DeviceKitNode, DevicePortId } from '../model/device-node.ts'
import { DeviceKit } from './device-kit.ts'
import { queryFramework } from './framework-query.ts'
import { FrameworkWrapperTransport } from './framework-wrapper-transport.ts'

export enum FrameworkKitFeature {
  EnsureFramework,
  Vantrel,
  Query,
}

/** What takes the phone's API objects. */
const ofTheApi = [FrameworkKitFeature.Vantrel, FrameworkKitFeature.Query]

type ReadyEmitter = VantrelEmitter<boolean, { userLaunchRequired: void }>

/** Raised while the customer has to open the framework's app on the phone. */
const readyMembers = [{ name: 'userLaunchRequired', role: 'event' as const }]

/**
 * The way to the native services of one phone: `vantrel.api` holds its API objects. They are there from the start for the
 * phone that runs the app; for one on a cable, `ensureFrameworkReady` starts the framework on it first.
 */
export class FrameworkKit extends DeviceKit {
  static override readonly apiName = 'qorFramework'

  readonly vantrel: VantrelInstance = {
    api: this._device.isDefaultDevice() ? this._apis : noApi(),
  }
  needToRegister = true

  static override isFunctional(clients: ClientSet, { portId }: DeviceKitNode): boolean {
    return portId === DevicePortId.DefaultDevice || 'deviceFramework' in clients
  }

  override get features() {
    return FrameworkKitFeature
  }

  override async supports(features: FrameworkKitFeature | FrameworkKitFeature[]): Promise<boolean> {
    return 'host' in this.vantrel.api || ![features].flat().some(feature => ofTheApi.includes(feature))
  }

  override async query(fields: DeviceQueryField[]): Promise<DeviceFacts> {
    if (!(await this.supports(FrameworkKitFeature.Vantrel))) return {}
    return queryFramework(this.vantrel.api, fields)
  }

  /** Has the framework started on the phone, with these details of its app where they differ from the usual. */
  ensureFrameworkReady(injectedAppDetails?: Record<string, unknown>): ReadyEmitter {
    if (this._device.isDefaultDevice()) {
      return new VantrelEmitter<boolean, { userLaunchRequired: void }>(readyMembers).callDone(true)
    }
    return emitterCoroutine(async (emitter: ReadyEmitter) => {
      const call = this._clients.deviceFramework.ensureFrameworkReady(this.handle, injectedAppDetails)
      call.userLaunchRequired(() => void emitter.callUserLaunchRequired())
      if (!(await call.promise())) throw new Error('device framework could not be loaded or launched')
      if (this.needToRegister) this.register()
      return true
    }, readyMembers)
  }

  /** Takes the framework off the phone again. */
  async removeFramework(): Promise<unknown> {
    if (this._device.isDefaultDevice()) return undefined
    this.vantrel.api = noApi()
    this.needToRegister = true
    return this._clients.deviceFramework.removeFramework(this.handle).promise()
  }

  private get handle(): string {
    return this.handleFor('deviceFramework')
  }

  /** The client is there for all phones, and would keep each that it still tells something. */
  private readonly registerAnew = () => {
    this.needToRegister = true
    this._clients.deviceFramework.offReconnected(this.registerAnew)
  }

  /** Builds the phone's API objects over clients whose calls the computer passes on. */
  private register(): void {
    this.needToRegister = false
    const { deviceFramework } = this._clients
    deviceFramework.offReconnected(this.registerAnew).reconnected(this.registerAnew)
    const responses = deviceFramework.registerResponseHandler(this.handle).always(this.registerAnew)
    const clients = Object.keys(this._clients).flatMap(service => {
      const transport = new FrameworkWrapperTransport(this.handle, deviceFramework, {}, responses)
      const client = createServiceClient(service, transport)
      client?.initialize()
      return client ? [[service, client]] : []
    })
    this.vantrel.api = createApiFacade(Object.fromEntries(clients) as ClientSet)
  }
}

function noApi(): ApiFacade {
  return {} as ApiFacade
}
