import {
  type ClientSet,
  CodedError,
  ConfigurationRequest,
  DeviceRequest,
  DeviceRequestControl,
  DeviceRequestControlCodes,
  HostRequest,
  type ReceivedEnvelope,
  type RelayEnvelope,
  RelayErrorCode,
  RelayKeepAlive,
  RelayMessageType,
  RelayProtocolMessageType,
  RelayRegistrationClient,
  RelayRoomClient,
  RelayTransport,
  relayMessageListeners,
  type ServiceName,
  VantrelEmitter,
} from '#native'
import { isRecord, sleep } from '#shared'
import type { EndpointEmitter, MessageListener, RelayedEmitter, RelayRoom } from '../apis/relay-api.ts'
import type { ApiFacade } from '../facade/api-facade.ts'
import { refusalToOpen } from '../model/openable-address.ts'
import { greetingType, type RelayServer, readRelayConfiguration } from './relay-configuration.ts'

/** How long the other side has to hear of the end of the session before this side leaves. */
const farewellTime = 100

/** How many requests may wait for the greeting. */
const mostWaiting = 100

/** What changes the phone's configuration, and with it the addresses that its owner's token goes to. */
const configurationChanges: unknown[] = [
  ConfigurationRequest.SetValue,
  ConfigurationRequest.SetRemote,
  ConfigurationRequest.SetStoredStore,
  ConfigurationRequest.SetStoredValue,
  ConfigurationRequest.DeleteRemoteKeys,
]

/** The requests that a phone is serving in a room, by context. */
type RunningCalls = Map<string, VantrelEmitter>

/** The open rooms of one phone, and what goes on in them. */
export class RelayRooms {
  private readonly currentRooms = new Map<string, RelayRoom>()
  /** Those whose code was entered and is still being looked up. */
  private readonly openingRooms = new Map<string, Promise<RelayRoom>>()
  private readonly keepAlives = new WeakMap<RelayRoom, RelayKeepAlive>()
  private readonly servedRooms = new WeakSet<RelayRoom>()
  /** Those that this side is leaving. It does nothing more there for anybody. */
  private readonly closedRooms = new WeakSet<RelayRoom>()

  constructor(
    private readonly clients: ClientSet,
    private readonly apis: ApiFacade,
  ) {}

  async getConnection(roomId?: string, cookie?: string, server?: RelayServer): Promise<RelayRoom> {
    console.log('getConnection')
    const known = roomId && (this.currentRooms.get(roomId) ?? this.openingRooms.get(roomId))
    if (known) return known
    const opening = this.openRoom(roomId, cookie, server)
    if (!roomId) return opening
    this.openingRooms.set(roomId, opening)
    return opening.finally(() => this.openingRooms.delete(roomId))
  }

  private async openRoom(roomId?: string, cookie?: string, server?: RelayServer): Promise<RelayRoom> {
    if (!server) throw new CodedError('Unable to get connection with no server connection details')
    const registration = new RelayRegistrationClient(server.relayAPIURL)
    const session = cookie || (await (roomId ? registration.getCookieForId(roomId) : registration.generateCookie()))
    const id = roomId || (await registration.generateId(session ?? ''))
    if (!session || !id) throw new CodedError('Invalid session code', RelayErrorCode.InvalidCookie)
    return this.enterRoom(id, session, server)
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

  /** Runs what the other side asks for on this phone, until the session ends. */
  async serve(endpoint: EndpointEmitter, roomId?: string, cookie?: string, server?: RelayServer): Promise<void> {
    const { services } = await readRelayConfiguration(this.apis)
    const room = await this.getConnection(roomId, cookie, server)
    const { client, clientConnection } = room
    // The whole id is the code by which somebody gets in.
    console.log('relay endpoint, room …%s', room.id.slice(-3))
    // A code that is entered twice leads to the session that there is.
    if (!this.servedRooms.has(room)) this.runCalls(room, services)
    clientConnection
      .disconnected(() => {
        console.log('disconnected')
        endpoint.callDisconnected()
      })
      .reconnected(id => {
        console.log('relay:reconnected')
        endpoint.callReconnected(id)
      })
    endpoint.closeSession(async () => {
      console.log('closeSession')
      this.closedRooms.add(room)
      client.sendMessage({ type: RelayMessageType.Protocol, data: { type: RelayProtocolMessageType.CloseSession } })
      await sleep(farewellTime)
      await client.disconnect().promise()
      endpoint.callSessionClosed()
    })
    await joined(room)
    console.log('relay:joined')
    endpoint.callDone(room)
  }

  private runCalls(room: RelayRoom, services: string[]): void {
    this.servedRooms.add(room)
    const running: RunningCalls = new Map()
    const waiting: ReceivedEnvelope[] = []
    let isGreeted = false
    this.keepAlive(room, 'initiator')
    room.clientConnection
      .relayedMessage(envelope => {
        if (this.closedRooms.has(room)) return
        isGreeted ||= isGreeting(envelope, room)
        if (isGreeted) for (const each of waiting.splice(0)) this.run(each, room, services, running)
        if (isGreeted || asksForHandle(envelope)) this.run(envelope, room, services, running)
        else if (envelope.type === RelayMessageType.Request && waiting.length < mostWaiting) waiting.push(envelope)
      })
      // Nobody is left who could end what still listens, sounds or vibrates.
      .disconnected(() => {
        waiting.length = 0
        for (const call of running.values()) call.callNotify({ name: 'stop' })
      })
  }

  private keepAlive(room: RelayRoom, side: 'initiator' | 'responder'): RelayKeepAlive {
    const { client, clientConnection } = room
    const known = this.keepAlives.get(room)
    if (known) return known
    const keepAlive = new RelayKeepAlive(clientConnection, client)
    this.keepAlives.set(room, keepAlive)
    clientConnection.middlewareRelayedMessage((next, envelope) => {
      void keepAlive[side](envelope)
      next(envelope)
    })
    return keepAlive
  }

  /** Runs one request from the room, and sends back all that comes of it. */
  private run(
    envelope: ReceivedEnvelope,
    { client, clientConnection }: RelayRoom,
    services: string[],
    running: RunningCalls,
  ): void {
    const { type, context, role, name, notification, service, request } = envelope
    if (type !== RelayMessageType.Request || typeof context !== 'string') return
    const known = running.get(context)
    if (role === 'notify') known?.getHandlersForName('notify').resolver(notification, { name })
    if (role === 'notify' || known || !isRecord(request)) return

    const { command, data } = request as { command: number | string; data?: Record<string, unknown> }
    const answer = (name: string, role: string | undefined, result: unknown) => {
      client.sendMessage({ type: RelayMessageType.Request, context, name, data: result }).done(() => {
        clientConnection.callOnSendMessage({ name, role, data })
      })
    }
    const offered = typeof service === 'string' && services.includes(service)
    const serviceClient = offered ? this.clients[service as ServiceName] : undefined
    if (!serviceClient) {
      answer('error', 'done', new CodedError(`The service "${service}" is not offered over the relay`))
      return
    }
    const refusal = refusalToRun(service, Number(command), data)
    if (refusal) {
      answer('error', 'done', refusal)
      return
    }
    // It listens before the request goes out: a service may answer at once.
    const call = new VantrelEmitter().tap(({ name, role, data: [result] }) => {
      if (role && !['done', 'catch', 'event'].includes(role)) return
      answer(name, role, result)
      if (name === 'done' || name === 'error') running.delete(context)
    })
    running.set(context, call)
    serviceClient.serviceTransport.request(command, data, call)
  }

  /** Has the phone in the room answer these clients' requests. */
  async relay(
    relayed: RelayedEmitter,
    services: ServiceName[],
    clients: ClientSet,
    roomId?: string,
    cookie?: string,
    server?: RelayServer,
  ): Promise<void> {
    const room = await this.getConnection(roomId, cookie, server)
    const { client, clientConnection } = room
    const keepAlive = this.keepAlive(room, 'responder')
    clientConnection.disconnected(() => void relayed.callDisconnect())
    relayed
      .finishSession(() => void clientConnection.callFinishSession())
      .stopKeepAlive(() => keepAlive.stop())
      .disconnect(() => void client.disconnect().done(() => void relayed.callDisconnected()))
    await joined(room)
    for (const service of services) {
      const transport = new RelayTransport({ client, clientConnection, service, promise: relayed })
      transport.initialize()
      clients[service].clearMixins()
      clients[service].addMixin(transport)
    }
    relayed.callDone({ id: room.id, cookie: room.cookie })
  }

  async sendMessage(message: unknown, roomId?: string, cookie?: string): Promise<void> {
    const envelope: RelayEnvelope = { type: RelayMessageType.Message, message }
    const rooms = roomId ? [await this.getConnection(roomId, cookie)] : this.currentRooms.values()
    for (const { client } of rooms) client.sendMessage(envelope)
  }

  async onMessage(listener: MessageListener, roomId?: string, cookie?: string): Promise<void> {
    if (!roomId) {
      relayMessageListeners.add(listener)
      listener.stop(() => void relayMessageListeners.delete(listener))
      return
    }
    const { clientConnection } = await this.getConnection(roomId, cookie)
    const hear = ({ type, message }: ReceivedEnvelope) => {
      if (type === RelayMessageType.Message) listener.callMessage(message)
    }
    clientConnection.relayedMessage(hear)
    listener.stop(() => void clientConnection.offRelayedMessage(hear))
  }
}

/** A greeting names its room. That of another doesn't count: the app shows nobody then. */
function isGreeting({ type, message }: ReceivedEnvelope, { id }: RelayRoom): boolean {
  if (type !== RelayMessageType.Message || !isRecord(message) || message.type !== greetingType) return false
  return isRecord(message.data) && String(message.data.roomId) === id
}

/** By the answer to this the other side learns that there is a phone in the room. */
function asksForHandle({ service, request }: ReceivedEnvelope): boolean {
  return service === 'device' && isRecord(request) && request.command === DeviceRequest.GetHandle
}

/** Why the phone doesn't do what the other side asks of a service that it offers. */
function refusalToRun(service: unknown, command: number, data: unknown): Error | undefined {
  const { url, code, params } = isRecord(data) ? data : {}
  if (service === 'configuration' && configurationChanges.includes(command)) {
    return new CodedError('The configuration is not changed over the relay')
  }
  if (service === 'host' && command === HostRequest.OpenBrowser) return refusalToOpen(url)
  if (service !== 'device' || command !== DeviceRequestControl.Execute) return undefined
  if (Number(code) !== DeviceRequestControlCodes.browserLinking) return undefined
  const isAddress = (parameter: unknown) => isRecord(parameter) && parameter.key === 'url'
  const [address, another] = Array.isArray(params) ? params.filter(isAddress) : []
  // Of two, the phone may take either.
  return refusalToOpen(another ? undefined : address?.value)
}

/** Settles once this side is in the room, or can't get in. */
function joined({ clientConnection }: RelayRoom): Promise<string> {
  return new Promise((resolve, reject) => {
    clientConnection
      .joined(resolve)
      .error(reject)
      .failedJoining(details => {
        reject(new CodedError(`The relay refused the room: ${details}`, RelayErrorCode.InvalidCookie))
      })
      .disconnected(() => {
        reject(new CodedError('The connection to the relay has ended', RelayErrorCode.ConnectionError))
      })
  })
}
