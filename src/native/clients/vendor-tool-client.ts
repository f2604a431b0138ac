import { clientOf, emitterOf } from '../service-client.ts'
import { vendorTool } from '../services/vendor-tool.ts'

/** The members of a tool's run, for whoever passes one on. */
export const createVendorToolEmitter = () => emitterOf(vendorTool.requests.launchVendorTool)

export class VendorToolClient extends clientOf(vendorTool) {
  protected override get logNamespace(): string {
    return 'qor:vendor-tool-client'
  }
}
