import {
  type ClientSet,
  CodedError,
  emitterCoroutine,
  type MemberDescriptor,
  type ReceivedEnvelope,
  type RelayEnvelope,
  RelayErrorCode,
  RelayKeepAlive,
  RelayMessageType,
  RelayProtocolMessageType,
  RelayRegistrationClient,
  RelayRoomClient,
  RelayTransport,
  type RoomConnection,
  relayMessageListeners,
  type ServiceName,
  VantrelEmitter,
} from '#native'
import { isRecord } from '#shared'
import { registerApi } from './api-facade.ts'
import { BridgeApi } from './bridge-api.ts'
import { type RelayServer, readRelayConfiguration } from './devices/relay-configuration.ts'
import { sleep } from './devices/timing.ts'

declare module './api-facade.ts' {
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
type EndpointEmitter = VantrelEmitter<RelayRoom, EndpointMembers>

interface EndpointMembers {
  /** Called by the owner to end the session … */
  closeSession: void
  /** … and fired once that is done. */
  sessionClosed: void
  disconnected: void
  reconnected: string
}

const endpointMembers: MemberDescriptor[] = [
  { name: 'closeSession', role: 'event' },
  { name: 'sessionClosed', role: 'notify' },
  { name: 'disconnected', role: 'notify' },
  { name: 'reconnected', role: 'notify' },
]

/** The session of whoever uses the other side's services. Done once they can be used. */
type RelayedEmitter = VantrelEmitter<Pick<RelayRoom, 'id' | 'cookie'>, RelayedMembers>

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
  { name: 'finishSession', role: 'notify' },
  { name: 'disconnected', role: 'event' },
  { name: 'stopKeepAlive', role: 'notify' },
]

/** How long the other side has to hear of the end of the session before this side leaves. */
const farewellTime = 100

/**
 * Puts native services across a room of the relay: one phone serves the requests that arrive in the room, the other
 * side sends them. Either may open the room; the other joins it by its id.
 */
export class RelayApi extends BridgeApi {
  static override readonly apiName = 'relay'
  private readonly currentRooms = new Map<string, RelayRoom>()
  /** The requests that this side is serving, by context. */
  private readonly messageMap = new Map<string, VantrelEmitter>()
  private readonly relayIdsMapping = new Map<string, string>()
  private readonly keepAlive = new RelayKeepAlive()

  /** The room of that id or, without one, a new room. It may not have been joined yet. */
  getConnection(roomId?: string, cookie?: string, server?: RelayServer): VantrelEmitter<RelayRoom> {
    return emitterCoroutine(async () => {
      console.log('getConnection')
      const open = roomId && this.currentRooms.get(roomId)
      if (open) return open
      if (!server) throw new CodedError('Unable to get connection with no server connection details')
      const registration = new RelayRegistrationClient(server.relayAPIURL)
      const session = cookie || (await (roomId ? registration.getCookieForId(roomId) : registration.generateCookie()))
      const id = roomId || (await registration.generateId(session ?? ''))
      if (!session || !id) throw new CodedError('Invalid session code', RelayErrorCode.InvalidCookie)
      return this.enterRoom(id, session, server)
    })
  }

  private enterRoom(id: string, cookie: string, { relayServerURL }: RelayServer): RelayRoom {
    const client = new RelayRoomClient(id, cookie, relayServerURL)
    const clientConnection = client.connect()
    const room = { id, cookie, client, clientConnection }
    this.currentRooms.set(id, room)
    const forget = () => void this.currentRooms.delete(id)
    clientConnection.error(forget).failedJoining(forget).disconnected(forget)
    return room
  }

  /** Lets the other side use this phone's services: those that the relay's configuration lists. */
  setAsRelayEndpoint(roomId?: string, cookie?: string, server?: RelayServer): EndpointEmitter {
    const endpoint = new VantrelEmitter<RelayRoom, EndpointMembers>(endpointMembers)
    this.startEndpoint(endpoint, roomId, cookie, server).catch(error => void endpoint.callError(error))
    return endpoint
  }

  private async startEndpoint(endpoint: EndpointEmitter, roomId?: string, cookie?: string, server?: RelayServer) {
    const { services } = await readRelayConfiguration(this._api)
    const room = await this.getConnection(roomId, cookie, server).promise()
    const { client, clientConnection } = room
    console.log('relay endpoint, room %s', room.id)
    this.keepAlive.start()
    clientConnection
      .middlewareRelayedMessage((next, envelope) => {
        this.keepAlive.initiator(envelope, clientConnection, client)
        next(envelope)
      })
      .relayedMessage(envelope => this.serve(envelope, room, services))
      .joined(() => {
        console.log('relay:joined')
        endpoint.callDone(room)
      })
      .disconnected(() => {
        console.log('disconnected')
        endpoint.callDisconnected()
      })
      .reconnected(id => {
        console.log('relay:reconnected')
        endpoint.callReconnected(id)
      })
    reportRefusal(clientConnection, endpoint)

    endpoint.closeSession(async () => {
      console.log('closeSession')
      client.sendMessage({ type: RelayMessageType.Protocol, data: { type: RelayProtocolMessageType.CloseSession } })
      await sleep(farewellTime)
      await client.disconnect().promise()
      endpoint.callSessionClosed()
    })
  }

  /** Runs a request from the room on this phone and sends back all that comes of it. */
  private serve(envelope: ReceivedEnvelope, { client, clientConnection }: RelayRoom, services: string[]): void {
    const { type, context, role, name, notification, service, request } = envelope
    if (type !== RelayMessageType.Request || typeof context !== 'string') return
    const running = this.messageMap.get(context)
    if (role === 'notify') running?.getHandlersForName('notify').resolver(notification, { name })
    if (role === 'notify' || running || !isRecord(request)) return

    const { command, data } = request as { command: number | string; data?: Record<string, unknown> }
    const answer = (name: string, role: string | undefined, result: unknown) => {
      client.sendMessage({ type: RelayMessageType.Request, context, name, data: result }).done(() => {
        clientConnection.callOnSendMessage({ name, role, data })
      })
    }
    const offered = typeof service === 'string' && services.includes(service)
    const serviceClient = offered ? this._clients[service as ServiceName] : undefined
    if (!serviceClient) {
      answer('error', 'done', new CodedError(`The service "${service}" is not offered over the relay`))
      return
    }
    // It listens before the request goes out: a service may answer at once.
    const call = new VantrelEmitter().tap(({ name, role, data: [result] }) => {
      if (role && !['done', 'catch', 'event'].includes(role)) return
      answer(name, role, result)
      if (name === 'done' || name === 'error') this.messageMap.delete(context)
    })
    this.messageMap.set(context, call)
    serviceClient.serviceTransport.request(command, data, call)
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
    this.getConnection(roomId, cookie, server)
      .done(room => this.relay([services].flat() as ServiceName[], room, clients, relayed))
      .error(error => void relayed.callError(error))
    return relayed
  }

  private relay(services: ServiceName[], room: RelayRoom, clients: ClientSet, relayed: RelayedEmitter): void {
    const { id, cookie, client, clientConnection } = room
    this.keepAlive.start()
    clientConnection
      .middlewareRelayedMessage((next, envelope) => {
        this.keepAlive.responder(envelope, clientConnection, client)
        next(envelope)
      })
      .joined(() => {
        for (const service of services) {
          const transport = new RelayTransport({ client, clientConnection, service, promise: relayed })
          transport.initialize()
          clients[service].clearMixins()
          clients[service].addMixin(transport)
          this.relayIdsMapping.set(service, id)
        }
        relayed.callDone({ id, cookie })
      })
      .disconnected(() => void relayed.callDisconnect())
    reportRefusal(clientConnection, relayed)

    relayed
      .finishSession(() => void clientConnection.callFinishSession())
      .stopKeepAlive(() => this.keepAlive.stop())
      .disconnect(() => void client.disconnect().done(() => void relayed.callDisconnected()))
  }

  /** The room through which `relayNative` relays the service. */
  getRelayId(service: string): string | undefined {
    return this.relayIdsMapping.get(service)
  }

  /** Sends an application message into the room or, without a room, into all open ones. */
  sendMessage(message: unknown, roomId?: string, cookie?: string): void {
    const envelope: RelayEnvelope = { type: RelayMessageType.Message, message }
    if (roomId) this.getConnection(roomId, cookie).done(({ client }) => void client.sendMessage(envelope))
    else for (const { client } of this.currentRooms.values()) client.sendMessage(envelope)
  }

  /** Hears the application messages of the room or, without a room, of all rooms, until it is stopped. */
  onMessage(roomId?: string, cookie?: string): VantrelEmitter<unknown, { message: unknown; stop: void }> {
    const listener = new VantrelEmitter<unknown, { message: unknown; stop: void }>([
      { name: 'message', role: 'event' },
      { name: 'stop', role: 'notify' },
    ])
    if (!roomId) {
      relayMessageListeners.add(listener)
      return listener.stop(() => void relayMessageListeners.delete(listener))
    }
    const hear = ({ type, message }: ReceivedEnvelope) => {
      if (type === RelayMessageType.Message) listener.callMessage(message)
    }
    this.getConnection(roomId, cookie).done(({ clientConnection }) => {
      clientConnection.relayedMessage(hear)
      listener.stop(() => void clientConnection.offRelayedMessage(hear))
    })
    return listener
  }
}
registerApi(RelayApi)

/** Fails the session of a room that can't be entered. */
function reportRefusal(connection: RoomConnection, session: { callError(error: unknown): unknown }): void {
  connection
    .error(error => void session.callError(error))
    .failedJoining(details => {
      session.callError(new CodedError(`The relay refused the room: ${details}`, RelayErrorCode.InvalidCookie))
    })
}
