import {
  type ClientSet,
  type LinkDetails,
  LinkType,
  type TransferCommand,
  type TransferContentType,
  type TransferItem,
  type TransferStorageType,
} from '#native'
import { retryWithTimeout, unlessAborted } from '#shared'
import type { Device } from '../model/device.ts'
import { TransferKitDoor } from './transfer-kit.ts'
import type { TransferLink, TransferTarget } from './transfer-link.ts'
import type { PairingProgress } from './wifi-direct.ts'

/** What a phone's transfer kit does. */
export class TransferOperations extends TransferKitDoor {
  private readonly client = this._clients.transfer

  log(text: string): void {
    this.debugLog(text)
  }

  /** Has the store's computer move the content of this phone to another one on a cable. */
  transferTo(targetDevice: Device, options?: Record<string, unknown>): ReturnType<ClientSet['transfer']['transfer']> {
    return this.client.transfer(this.getHandle(), targetDevice.api.transfer.getHandle(), options)
  }

  async linkDeviceWithDetails(linkDetails: Partial<LinkDetails>): Promise<TransferLink> {
    const { openTransferLink } = await import('./transfer-link.ts')
    return openTransferLink(this.client, linkDetails, this.debugLog)
  }

  /** Links this phone, the source, to the target over a network that both are on. */
  async linkDevice(targetDevice: Device, linkType: LinkType): Promise<TransferLink> {
    this.debugLog('transfer::linkDevice : %s', LinkType[linkType])
    return this.linkDeviceWithDetails(await targetDevice.api.transfer.getLinkDetails(linkType))
  }

  /** Links both phones over Wi-Fi Direct, or over what the target offers when they don't find each other that way. */
  async linkDeviceTroughWifiDirect(
    targetDevice: Device,
    progress: PairingProgress,
    signal = new AbortController().signal,
  ): Promise<TransferLink> {
    const { pairOverWifiDirect } = await import('./wifi-direct.ts')
    const pairing = pairOverWifiDirect({
      source: this,
      sourceClient: this.client,
      target: targetDevice.api.transfer,
      progress,
      log: this.debugLog,
      signal,
    })
    const details = await unlessAborted(signal, pairing)
    return details ? this.linkDeviceWithDetails(details) : this.linkDevice(targetDevice, LinkType.WifiDirect)
  }

  async setAsTransferTarget(preferredConnectionTypes?: LinkType[]): Promise<TransferTarget> {
    this.debugLog('transfer::setAsTransferTarget, Type=%j', preferredConnectionTypes)
    const { openTransferTarget } = await import('./transfer-link.ts')
    return openTransferTarget(this.client, preferredConnectionTypes)
  }

  /** How this phone's link server is reached; an address of nothing when it does not tell. */
  getLinkDetails(linkType = LinkType.LAN): Promise<LinkDetails> {
    this.debugLog('transfer::getLinkDetails, Type=%s', LinkType[linkType])
    return retryWithTimeout(() => this.client.getLinkDetails(linkType).promise(), {
      name: 'getLinkDetails',
      attempts: 10,
      milliseconds: 10_000,
    }).catch(() => ({ type: LinkType.LAN, details: { address: '', port: 0 } }))
  }

  testConnection(isTarget: boolean, linkDetails?: Partial<LinkDetails>) {
    return this.client.testConnection(isTarget, linkDetails ?? {})
  }

  getSupportedLinkConnectionTypes() {
    return this.client.getSupportedLinkConnectionTypes().promise()
  }

  supportsWifiDirect(): Promise<boolean> {
    return this.retried('supportsWifiDirect', () => this.client.supportWifiDirect()).catch(() => false)
  }

  /** The name of the Wi-Fi Direct group that the phone is in; empty when it is in none. */
  getWifiDirectGroup(signal?: AbortSignal): Promise<string> {
    return this.retried('getWifiDirectGroup', () => this.client.getWifiDirectGroup(), signal).catch(() => '')
  }

  getWifiDirectLinkDetails(signal?: AbortSignal): Promise<LinkDetails> {
    return this.retried('getWifiDirectLinkDetails', () => this.client.getWifiDirectLinkDetails(), signal)
  }

  wifiDirectCreateDestroyGroup(create: boolean, signal?: AbortSignal): Promise<boolean> {
    const operation = () => this.client.wifiDirectCreateDestroyGroup(create)
    return this.retried('wifiDirectCreateDestroyGroup', operation, signal).catch(() => false)
  }

  gotWifiDirectPermission(): Promise<boolean> {
    const operation = () => this.client.control({ name: 'gotWifiDirectPermission' })
    return this.retried('gotWifiDirectPermission', operation).then(Boolean, () => false)
  }

  /** Looks for the phone that broadcasts this service, and joins it. */
  wifiDirectCreateConnectToPeer(serviceName: string) {
    return this.client.wifiDirectConnectToPeer(serviceName)
  }

  getSupportedContentTypes(): Promise<TransferContentType[]> {
    return this.client.getSupportedContentTypes().promise()
  }

  listItems(storageTypes: TransferStorageType[], contentTypes: TransferContentType[], sendEventForXValues: number) {
    return this.client.listItems(storageTypes, contentTypes, sendEventForXValues)
  }

  /** Puts received items into the phone's own apps. */
  writeItems(items: TransferItem | TransferItem[]): Promise<unknown> {
    return this.client.writeItems([items].flat()).promise()
  }

  requestDefaultSmsApp(): Promise<boolean> {
    return this.client.requestDefaultSmsApp().promise()
  }

  isDefaultSmsAppEnabled(): Promise<boolean> {
    return this.client
      .isDefaultSmsAppEnabled()
      .promise()
      .catch(() => false)
  }

  revertDefaultSmsApp(): Promise<unknown> {
    return this.client.revertDefaultSmsApp().promise()
  }

  control(command: TransferCommand): Promise<unknown> {
    return this.client.control(command).promise()
  }

  /** Hears what the target's flow tells the source. */
  setSourceFlowEventListener() {
    return this.client.setSourceFlowEventListener()
  }

  /** Hears what the source's flow tells the target. */
  setTargetFlowEventListener() {
    return this.client.setTargetFlowEventListener()
  }

  emitSourceFlowEvent(eventName: string, eventData: unknown): Promise<unknown> {
    this.debugLog('[emitSourceFlowEvent] %s', eventName)
    return this.control({ name: 'sourceFlowEvent', data: { eventName, eventData } })
  }

  emitTargetFlowEvent(eventName: string, eventData: unknown): Promise<unknown> {
    this.debugLog('[emitTargetFlowEvent] %s', eventName)
    return this.control({ name: 'targetFlowEvent', data: { eventName, eventData } })
  }

  /** A phone is slow to answer while its network changes, so that it is asked more than once. */
  private retried<Answer>(
    name: string,
    call: () => { promise(): Promise<Answer> },
    signal?: AbortSignal,
  ): Promise<Answer> {
    return retryWithTimeout(() => call().promise(), { name, attempts: 3, milliseconds: 8000, signal })
  }
}
