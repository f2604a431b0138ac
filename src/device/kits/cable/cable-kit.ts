import type { VendorToolProgressMarker } from '#native'
import type { Device } from '../../model/device.ts'
import { DeviceKit, type KitFeatures } from '../device-kit.ts'
import { launchOn } from './sure-phone.ts'

/** How long phones have to stay on their port that come and go while they start, in milliseconds. */
export const settlingTime = 1500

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
    if (this._device.hasLeft) return false
    for (const feature of [features].flat()) {
      if (!(await (this.tests[Number(feature)]?.() ?? true))) return false
    }
    return true
  }

  /** Whether that service of the computer reaches the phone. */
  protected has(service: string): boolean {
    return service in this._deviceHandles
  }

  protected async hasTools(...names: string[]): Promise<boolean> {
    const tools = await this._clients.vendorTool.getSupportedTools().promise()
    return names.every(name => tools.includes(name))
  }

  /** Runs a tool on the phone, or on that phone as it has come back: it took its connections along when it left its port. */
  protected launchTool(
    { name, arguments: words = [], parameters, progressMarkers = [] }: ToolRun,
    getReady: (signal: AbortSignal) => Promise<Device> = async () => this._device,
  ) {
    return launchOn(getReady, phone => {
      const handle = phone.deviceHandleMapping.vendorTool ?? this._deviceHandles.vendorTool ?? ''
      return phone.clientSet.vendorTool.launchVendorTool(handle, name, progressMarkers, words, {
        FlashPort: '<port-name>',
        FlashBox: '0',
        ...parameters,
      })
    })
  }
}

/** A file name as one word of a tool's command line. */
export function quoted(fileName: string): string {
  if (/["\r\n]/.test(fileName)) throw new Error(`"${fileName}" is no file name`)
  return `"${fileName}"`
}
