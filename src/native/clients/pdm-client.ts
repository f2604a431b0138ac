import { clientOf } from '../service-client.ts'
import { type PdmDeviceNode, pdm } from '../services/pdm.ts'

const { registerProtocolHandler, ...requests } = pdm.requests

/** Decides about each device whether it speaks the protocol. */
export type ProtocolFilter = (device: PdmDeviceNode, context: unknown) => void

export class PdmClient extends clientOf({ ...pdm, requests }) {
  /** Tells of the devices that speak a protocol, which the filter describes or, as a function, is asked about. */
  registerProtocolHandler(id: string, filter: ProtocolFilter | Record<string, unknown>, handlerDescriptor: unknown) {
    const asks = typeof filter === 'function'
    const sent = asks ? { __qordeviceprotocoltype__: true } : filter
    const registration = this.send(registerProtocolHandler, id, sent, handlerDescriptor)
    registration.added(({ device, deviceHandle }) => {
      this.debugLog('pdm service at %s client got %o', deviceHandle, device)
    })
    if (asks) registration.registerProtocolCallback(({ device, context }) => filter(device, context))
    return registration
  }

  /** The first of the node's service addresses that begins so. */
  static getDeviceHandleForProtocol(node: PdmDeviceNode, prefix: string): string | undefined {
    return node.qorInstancePaths.find(path => path.startsWith(prefix))
  }

  static hasProtocol(node: PdmDeviceNode, protocol: string): boolean {
    return node.protocols.includes(protocol)
  }
}
