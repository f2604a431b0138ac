import { apiRoot, type Device, type TransferLink, type TransferTarget } from '#device'
import type { FlowExitCode, TransferRole } from '#shared'
import { DeviceQueryField, within } from '#shared'
import type { GatheredDeviceDetails } from '../../toolkit/index.ts'
import { ConnectionPingCounter } from '../content/connection-ping-counter.ts'
import type { SourceWords } from '../content/flow-events.ts'

/** How long a phone may take to tell its system, in milliseconds. */
const patience = 7000

interface PairedPhones {
  /** Tells which records of the two phones belong together. */
  pairingContext: string
  targetDetails: GatheredDeviceDetails
  /** Settles when the line between the two apps has ended. */
  leftAlone: Promise<unknown>
  /** Ends the line between the two apps, through which one drives the other phone. */
  hangUp(): void
}

/** What the old phone tells of itself. */
export interface SourceInfo {
  isHotspotSession?: unknown
  pairingContext?: unknown
}

/** What the two phones know once they have found each other. */
export type PairingResult =
  | { exitCode: FlowExitCode.Close | FlowExitCode.Restart }
  | (PairedPhones & {
      role: TransferRole.Source
      devices: { source: Device; target: Device }
      sourceDetails: GatheredDeviceDetails
      /** Absent when the phones could not be linked. */
      linkHandler: TransferLink | undefined
    })
  | (PairedPhones & {
      role: TransferRole.Target
      devices: { target: Device }
      targetEmitter: TransferTarget['emitter']
      sourceInfo: SourceInfo
      sourceWords: SourceWords
    })

/** In lower case; empty where the phone does not tell. */
export async function getOs(device: Device): Promise<string> {
  const facts = await within(patience, device.query([DeviceQueryField.OS])).catch(() => undefined)
  return (facts?.[DeviceQueryField.OS] ?? '').toLowerCase()
}

/** The network that the phone is on; empty when it is on none. */
export function ssidOf({ networkInfo: { wifiInfo } }: GatheredDeviceDetails): string {
  return String((wifiInfo as { SSID?: unknown } | undefined)?.SSID ?? '')
}

/** Notices from now on when nothing comes through the room any more. */
export async function followRoom(roomId: string): Promise<void> {
  const { clientConnection } = await apiRoot.api.relay.getConnection(roomId).promise()
  ConnectionPingCounter.startPingCounter()
  const hear = (reason: string) => () => ConnectionPingCounter.resetPingCounter(reason, { isRelayed: true })
  clientConnection.relayedMessage(hear('relayedMessage'))
  clientConnection.onSendMessage(hear('on send relayedMessage'))
}
