import { randomInt, randomUUID } from 'node:crypto'
import { Server, type Socket } from 'socket.io'
import type { SimulatorServer } from './index.ts'

const apiPath = '/v3/Api/Connector'
/** How long a room is kept for somebody to enter it, or to come back. */
const emptyRoomLife = 10 * 60_000
/** Phones send pictures in one piece. */
const largestMessage = 100_000_000

interface Room {
  id: string
  /** Whoever knows it may enter. */
  cookie: string
  members: Map<string, Member>
  /** Two sides have met here: nobody else gets in, even while one of them is away. */
  hasBegun: boolean
  /** What the first side said before there was a second. */
  untold: string[]
  expiry?: NodeJS.Timeout
}

/** One side of a room, also while its connection is lost. */
interface Member {
  /** Set while messages reach it. */
  socket: Socket | undefined
  /** What it has not confirmed yet, in order. */
  undelivered: Set<{ text: string }>
}

/**
 * The relay: rooms in which two phones, or a phone and a store's computer, meet by a code. It keeps what one side says
 * until the other has it, so that either may lose its connection for a while.
 */
export function relay({ middlewares, httpServer }: SimulatorServer): void {
  const rooms = new Map<string, Room>()

  middlewares.use(apiPath, (request, response, next) => {
    const { pathname, searchParams } = new URL(request.url ?? '', 'http://relay')
    const [, operation, id = ''] = pathname.split('/')
    const session = searchParams.get('SSession')
    const answer = (data: unknown) => response.end(JSON.stringify(data ? { data } : { result: 'error' }))
    if (operation === 'register') {
      response.setHeader('qor-ch', openRoom(rooms).cookie)
      response.end()
    } else if (operation === 'getRoomId') {
      answer([...rooms.values()].find(({ cookie }) => session === `AWSALB=${cookie}`)?.id)
    } else if (operation === 'getSession') {
      const room = rooms.get(decodeURIComponent(id))
      answer(room && !room.hasBegun && { session: room.cookie })
    } else next()
  })

  if (!httpServer) return
  const sockets = new Server(httpServer, {
    path: `${apiPath}/ws`,
    transports: ['websocket'],
    maxHttpBufferSize: largestMessage,
    destroyUpgrade: false,
  })
  sockets.of('/room').on('connection', socket => {
    const { roomId, SSession } = socket.handshake.query
    const room = rooms.get(String(roomId))
    hear(socket, 'startHandshake', (clientId, answer) => answer(clientId || randomUUID()))
    hear(socket, 'join', ({ clientId }, answer) => {
      const refuse = (details: string) => answer({ result: 'error', details })
      if (!room || !rooms.has(room.id) || SSession !== `AWSALB=${room.cookie}`) return refuse('There is no such room')
      if (room.hasBegun && !room.members.has(clientId)) return refuse('Two sides have met in this room')
      answer({ result: 'success' })
      clearTimeout(room.expiry)
      socket.join(room.id)
      enter(room, String(clientId), socket)
      const end = () => {
        rooms.delete(room.id)
        sockets.of('/room').in(room.id).disconnectSockets()
      }
      socket.on('disconnect', reason => {
        // A code ends with its session, which is over as soon as one side leaves it on purpose.
        if (room.members.size === 0 || (room.hasBegun && hasLeft(reason))) end()
        else if (!sockets.of('/room').adapter.rooms.has(room.id)) expire(room, rooms)
      })
      hear(socket, 'finish', (_room, answer) => {
        answer()
        end()
      })
    })
  })
}

/** Whether a side has gone on purpose and not lost its connection, with which it would come back. */
const hasLeft = (reason: string) => reason === 'client namespace disconnect'

/** Whoever says something that makes no sense loses the connection, and nobody else does. */
// biome-ignore lint/suspicious/noExplicitAny: the other side may send anything
function hear(socket: Socket, event: string, listener: (...data: any[]) => void): void {
  socket.on(event, (...data) => {
    try {
      listener(...data)
    } catch {
      socket.disconnect(true)
    }
  })
}

function openRoom(rooms: Map<string, Room>): Room {
  let id: string
  do id = String(randomInt(100_000_000, 1_000_000_000))
  while (rooms.has(id))
  const room: Room = { id, cookie: randomUUID(), members: new Map(), hasBegun: false, untold: [] }
  rooms.set(id, room)
  expire(room, rooms)
  return room
}

function expire(room: Room, rooms: Map<string, Room>): void {
  clearTimeout(room.expiry)
  room.expiry = setTimeout(() => rooms.delete(room.id), emptyRoomLife).unref()
}

function enter(room: Room, clientId: string, socket: Socket): void {
  const returning = room.members.get(clientId)
  const member: Member = returning ?? { socket, undelivered: new Set() }
  room.members.set(clientId, member)
  room.hasBegun ||= room.members.size > 1

  const tellOthers = (text: string) => {
    const others = [...room.members.values()].filter(each => each !== member)
    for (const other of others) deliver(other, text)
    if (!room.hasBegun) room.untold.push(text)
  }
  hear(socket, 'message', (text, acknowledge) => {
    tellOthers(text)
    acknowledge()
  })
  // A returning side first hands over what it could not send, then asks for what it has missed.
  hear(socket, 'clientReconnected', (list, acknowledge) => {
    for (const envelope of JSON.parse(list)) tellOthers(JSON.stringify(envelope))
    acknowledge()
  })
  socket.on('syncClientRequest', () => {
    member.socket = socket
    for (const message of member.undelivered) transmit(member, message)
  })
  socket.on('disconnect', reason => {
    if (member.socket === socket) member.socket = undefined
    if (hasLeft(reason)) room.members.delete(clientId)
  })

  if (returning) member.socket = undefined
  else if (room.members.size > 1) for (const text of room.untold.splice(0)) deliver(member, text)
}

function deliver(member: Member, text: string): void {
  const message = { text }
  member.undelivered.add(message)
  transmit(member, message)
}

function transmit({ socket, undelivered }: Member, message: { text: string }): void {
  socket?.emit('relayMessage', message.text, () => undelivered.delete(message))
}
