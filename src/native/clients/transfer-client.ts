import { VantrelEmitter } from '../emitter.ts'
import { clientOf, emitterOf } from '../service-client.ts'
import { type LinkDetails, LinkType, transfer } from '../services/transfer.ts'

const {
  getLinkDetails,
  createWifiDirectService,
  wifiDirectConnectToPeer,
  getWifiDirectLinkDetails,
  wifiDirectCreateDestroyGroup,
  ...requests
} = transfer.requests

/** The members of a target's link, for whoever passes one on. */
export const createLinkServerEmitter = () => emitterOf(transfer.requests.openTransferLinkServer)

/** Tells a flow to take its prompt down. */
export const createHidePromptEmitter = () =>
  new VantrelEmitter<unknown, { hidePrompt: void }>([{ name: 'hidePrompt', role: 'event' }])

export class TransferClient extends clientOf({ ...transfer, requests }) {
  getLinkDetails(linkType = LinkType.LAN, data: Record<string, unknown> = {}) {
    const request = linkType === LinkType.WifiDirect ? getWifiDirectLinkDetails : getLinkDetails
    return this.request(request.code, data) as VantrelEmitter<LinkDetails>
  }

  createWifiDirectService(serviceName: string) {
    console.log('createWifiDirectService guidAsJSONObject serviceName', serviceName)
    return this.send(createWifiDirectService, serviceName)
  }

  wifiDirectConnectToPeer(serviceName: string) {
    console.log('wifiDirectConnectToPeer ', serviceName)
    return this.send(wifiDirectConnectToPeer, serviceName)
  }

  getWifiDirectLinkDetails() {
    console.log('getWifiDirectLinkDetails')
    return this.send(getWifiDirectLinkDetails)
  }

  wifiDirectCreateDestroyGroup(createGroup: boolean) {
    console.log('wifiDirectCreateDestroyGroup ', createGroup)
    return this.send(wifiDirectCreateDestroyGroup, createGroup)
  }

  setSourceFlowEventListener() {
    return this.control({ name: 'setSourceFlowEventListener' })
  }

  setTargetFlowEventListener() {
    return this.control({ name: 'setTargetFlowEventListener' })
  }
}
