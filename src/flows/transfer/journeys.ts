import type { JourneyFamily } from '../flow-registry.ts'

const connectFromDevice = async () => (await import('./remote-help/connect-from-device-flow.ts')).connectFromDevice

const contentTransfer = async () => (await import('./content/content-transfer-flow.ts')).contentTransferFlow

export const journeys: JourneyFamily = {
  home: { connectFromDevice, qorWirelessTransfer: contentTransfer },
  remoteConnection: { 'vyd-remote-connection': connectFromDevice },
  hooks: { connectFromDevice, transfer: contentTransfer },
}
