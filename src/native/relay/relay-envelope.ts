import type { OutgoingRecord } from '../service-transport.ts'

/** What an envelope in a relay room is about. */
export enum RelayMessageType {
  Request = 'request',
  Message = 'message',
  Protocol = 'protocol',
  KeepAlive = 'keepAlive',
}

export enum RelayProtocolMessageType {
  CloseSession,
}

/** Which step on the way into a room failed. */
export enum RelayErrorCode {
  ConnectionError,
  InvalidCookie,
  InvalidServerUrl,
  InvalidApiUrl,
}

export type KeepAliveWord = 'SYN' | 'SYNACK' | 'PING' | 'PONG'

/** The answer to a relayed request, or one of its events. */
interface RelayedAnswer {
  context: string
  name: string
  data: unknown
}

/** One message in a relay room. */
export type RelayEnvelope =
  | { type: RelayMessageType.Message; message: unknown }
  | { type: RelayMessageType.Protocol; data: { type: RelayProtocolMessageType } }
  | { type: RelayMessageType.KeepAlive; message: { data: KeepAliveWord; version: string } }
  | ({ type: RelayMessageType.Request } & (OutgoingRecord | RelayedAnswer))

/** An envelope as it arrives: anything may be missing. */
export type ReceivedEnvelope = Record<string, unknown>
