import type { PdmDeviceNode } from '#native'
import { HubConfigurator } from './hub-configurator.ts'
import type { LdmKit } from './ldm-kit.ts'
import { type Address, isRecognised, type RecognisedDevice, type RecognisedDevices } from './logical-mapping.ts'

/** A logical hub whose ports are single devices, each recognised wherever it is plugged in. */
export class InstanceIdConfigurator extends HubConfigurator {
  private readonly adjustedMapping: (RecognisedDevice & { host: string })[]

  constructor(hostingKit: LdmKit, entry: RecognisedDevices, parentAddress: string) {
    super(hostingKit, entry, parentAddress)
    this.adjustedMapping = entry.instanceIds.map((device, position) => ({
      host: 'default',
      ...(typeof device === 'string' ? { address: position + 1, instanceId: device } : device),
    }))
    const addresses = new Set(this.adjustedMapping.map(({ address }) => address))
    if (addresses.size < this.adjustedMapping.length) {
      throw new Error(
        'InstanceIds logical addresses must not contain duplicate addresses. Note the string entry of instanceIds, indicates the logical mapping is the index of the entry',
      )
    }
    this.logicalNode.properties.numberOfPorts = addresses.size
    this.addPorts(this.adjustedMapping)
    this.follow(this.adjustedMapping.map(({ host }) => host))
  }

  protected override addressOf(host: string, node: PdmDeviceNode): Address | undefined {
    return this.adjustedMapping.find(device => device.host === host && isRecognised(node, device.instanceId))?.address
  }
}
