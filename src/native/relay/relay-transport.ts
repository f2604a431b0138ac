import { isRecord } from '#shared'
import type { VantrelEmitter } from '../emitter.ts'
import { type ConnectionInfo, type OutgoingRecord, ServiceTransport } from '../service-transport.ts'
import { RelayMessageType, RelayProtocolMessageType } from './relay-envelope.ts'
import type { RelayRoomClient, RoomConnection } from './relay-room-client.ts'

interface RelayTransportParameters {
  client: RelayRoomClient
  clientConnection: RoomConnection
  /** The one service whose calls it carries. */
  service: string
  /** Hears when the other side closes the session. */
  promise: { callCloseSession(): unknown }
}

/** Carries the calls of one service through a relay room to the phone at its other end. */
export class RelayTransport extends ServiceTransport {
  static override readonly transportName = 'relay'

  constructor(
    private readonly parameters: RelayTransportParameters,
    connectionInfo: ConnectionInfo = {},
  ) {
    super(connectionInfo)
    const { clientConnection, promise } = parameters
    clientConnection.relayedMessage(envelope => {
      const { type, data } = envelope
      if (type === RelayMessageType.Request) this.onResponse(envelope)
      const closes =
        type === RelayMessageType.Protocol && isRecord(data) && data.type === RelayProtocolMessageType.CloseSession
      if (!closes) return
      promise.callCloseSession()
      clientConnection.callDisconnected()
    })
    clientConnection.disconnected(() => this.failRunningCalls(new Error('The session with the other phone has ended')))
  }

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter<void> {
    const { client, service } = this.parameters
    return client.sendMessage({ ...record, service, type: RelayMessageType.Request })
  }
}
