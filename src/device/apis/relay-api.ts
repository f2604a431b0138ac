import {
  type ClientSet,
  emitterCoroutine,
  type MemberDescriptor,
  type RelayRoomClient,
  type RoomConnection,
  type ServiceName,
  VantrelEmitter,
} from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { BridgeApi } from '../facade/bridge-api.ts'
import type { RelayServer } from '../relay/relay-configuration.ts'
import type { RelayRooms } from '../relay/relay-rooms.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    relay: RelayApi
  }
}

/** An open room with this side's place in it. */
export interface RelayRoom {
  /** Also the code under which the other side finds the room. */
  id: string
  cookie: string
  client: RelayRoomClient
  clientConnection: RoomConnection
}

/** The session of a phone that serves the other side's requests. Done once it is in the room. */
export type EndpointEmitter = VantrelEmitter<RelayRoom, EndpointMembers>

interface EndpointMembers {
  /** Called by the owner to end the session … */
  closeSession: void
  /** … and fired once that is done. */
  sessionClosed: void
  disconnected: void
  reconnected: string
}

const endpointMembers: MemberDescriptor[] = [
  { name: 'closeSession', role: 'event', sticky: true },
  { name: 'sessionClosed', role: 'notify' },
  { name: 'disconnected', role: 'notify' },
  { name: 'reconnected', role: 'notify' },
]

/** The session of whoever uses the other side's services. Done once they can be used. */
export type RelayedEmitter = VantrelEmitter<Pick<RelayRoom, 'id' | 'cookie'>, RelayedMembers>

interface RelayedMembers {
  /** The other side has closed the session. */
  closeSession: void
  /** Leaves the room; also fired when the connection has ended by itself. */
  disconnect: void
  /** Called by the owner to end the session for both sides. */
  finishSession: void
  disconnected: void
  /** Called by the owner to fall silent, so that the session ends by itself. */
  stopKeepAlive: void
}

const relayedMembers: MemberDescriptor[] = [
  { name: 'closeSession', role: 'event' },
  { name: 'disconnect', role: 'notify' },
  { name: 'finishSession', role: 'notify', stickyLast: true },
  { name: 'disconnected', role: 'event' },
  { name: 'stopKeepAlive', role: 'notify' },
]

/** Hears application messages until it is stopped. */
export type MessageListener = VantrelEmitter<unknown, ListenerMembers>

interface ListenerMembers {
  message: unknown
  stop: void
}

const listenerMembers: MemberDescriptor[] = [
  { name: 'message', role: 'event' },
  { name: 'stop', role: 'notify', stickyLast: true },
]

/**
 * Puts native services across a room of the relay: one phone serves the requests that arrive in the room, the other
 * side sends them. Either may open the room; the other joins it by its id. What that takes loads with the first call.
 */
export class RelayApi extends BridgeApi {
  static override readonly apiName = 'relay'
  private readonly relayIdsMapping = new Map<string, string>()
  private loading: Promise<RelayRooms> | undefined

  private get rooms(): Promise<RelayRooms> {
    this.loading ??= import('../relay/relay-rooms.ts').then(
      ({ RelayRooms }) => new RelayRooms(this._clients, this._api),
    )
    return this.loading
  }

  /** The room of that id or, without one, a new room. It may not have been joined yet. */
  getConnection(roomId?: string, cookie?: string, server?: RelayServer): VantrelEmitter<RelayRoom> {
    return emitterCoroutine(async () => (await this.rooms).getConnection(roomId, cookie, server))
  }

  /** Lets the other side use this phone's services: those that the relay's configuration lists. */
  setAsRelayEndpoint(roomId?: string, cookie?: string, server?: RelayServer): EndpointEmitter {
    const endpoint = new VantrelEmitter<RelayRoom, EndpointMembers>(endpointMembers)
    this.rooms
      .then(rooms => rooms.serve(endpoint, roomId, cookie, server))
      .catch(error => void endpoint.callError(error))
    return endpoint
  }

  /** Points service clients at the phone at the other end of the room. */
  relayNative(
    services: string | string[],
    roomId?: string,
    cookie?: string,
    server?: RelayServer,
    clients: ClientSet = this._clients,
  ): RelayedEmitter {
    const relayed = new VantrelEmitter<Pick<RelayRoom, 'id' | 'cookie'>, RelayedMembers>(relayedMembers)
    const names = [services].flat() as ServiceName[]
    relayed.done(({ id }) => {
      for (const service of names) this.relayIdsMapping.set(service, id)
    })
    this.rooms
      .then(rooms => rooms.relay(relayed, names, clients, roomId, cookie, server))
      .catch(error => void relayed.callError(error))
    return relayed
  }

  /** The room through which `relayNative` relays the service. */
  getRelayId(service: string): string | undefined {
    return this.relayIdsMapping.get(service)
  }

  /** Sends an application message into the room or, without a room, into all open ones. */
  sendMessage(message: unknown, roomId?: string, cookie?: string): void {
    this.rooms.then(rooms => rooms.sendMessage(message, roomId, cookie)).catch(this._debugLog)
  }

  /** Hears the application messages of the room or, without a room, of all rooms. */
  onMessage(roomId?: string, cookie?: string): MessageListener {
    const listener = new VantrelEmitter<unknown, ListenerMembers>(listenerMembers)
    this.rooms.then(rooms => rooms.onMessage(listener, roomId, cookie)).catch(error => void listener.callError(error))
    return listener
  }
}
registerApi(RelayApi)
