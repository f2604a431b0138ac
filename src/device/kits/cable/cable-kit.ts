import type { VendorToolProgressMarker } from '#native'
import type { Device } from '../../model/device.ts'
import { DeviceKit, type KitFeatures } from '../device-kit.ts'
import { type FollowedPort, followPort } from './follow-port.ts'

/** By feature, whether the kit can do that with this phone. One without a test it can always do. */
type FeatureTests = { [feature: number]: () => boolean | Promise<boolean> }

/** A run of a phone maker's tool. The tools' service fills in what stands in angle brackets. */
interface ToolRun {
  name: string
  arguments?: string[]
  parameters: Record<string, unknown>
  progressMarkers?: VendorToolProgressMarker[]
}

/** The base of kits for phones on a port of a store's computer. */
export abstract class CableKit extends DeviceKit {
  protected abstract readonly tests: FeatureTests

  abstract override get features(): KitFeatures

  override async supports(features: unknown): Promise<boolean> {
    for (const feature of [features].flat()) {
      if (!(await (this.tests[Number(feature)]?.() ?? true))) return false
    }
    return true
  }

  /** Whether that service of the computer reaches the phone. */
  protected has(service: string): boolean {
    return service in this._deviceHandles
  }

  protected handleFor(service: string): string {
    return this._deviceHandles[service] ?? ''
  }

  protected async hasTools(...names: string[]): Promise<boolean> {
    const tools = await this._clients.vendorTool.getSupportedTools().promise()
    return names.every(name => tools.includes(name))
  }

  /** A phone that left its port took its connections along: after that, tools run over those of the phone that came back. */
  protected launchTool({ name, arguments: words = [], parameters, progressMarkers = [] }: ToolRun, phone?: Device) {
    const { vendorTool } = phone?.clientSet ?? this._clients
    return vendorTool.launchVendorTool(this.handleFor('vendorTool'), name, progressMarkers, words, {
      FlashPort: '<port-name>',
      FlashBox: '0',
      ...parameters,
    })
  }

  protected followPort<Result>(work: (port: FollowedPort) => Promise<Result>, signal?: AbortSignal): Promise<Result> {
    return followPort(this._apis.deviceManager.monitorDevice(this.handleFor('deviceManager')), work, signal)
  }

  /** Has the phone reset itself, which it does once it leaves its port. */
  protected resetBy(command: () => { promise(): Promise<unknown> }): Promise<void> {
    return this.followPort(async port => {
      await port.tell(command())
      await port.removed()
    })
  }
}

/** A file name as one word of a tool's command line. */
export function quoted(fileName: string): string {
  if (/["\r\n]/.test(fileName)) throw new Error(`"${fileName}" is no file name`)
  return `"${fileName}"`
}
