import { VantrelEmitter } from '#native'

interface RoomMembers {
  closeSession: void
  sessionClosed: void
  disconnected: void
}

/** A relay whose rooms the test opens and leaves. New ones have the ids 100000001 and up. */
export function fakeRelay() {
  const listeners: VantrelEmitter<unknown, { message: unknown; stop: void }>[] = []
  /** The rooms that this phone is in, by id. */
  const open = new Map<string, VantrelEmitter<{ id: string }, RoomMembers>>()
  let latest = 100_000_000
  return {
    open,
    /** Codes of others that lead somewhere. */
    known: new Set<string>(),
    isReached: true,

    setAsRelayEndpoint(id?: string) {
      const room = new VantrelEmitter<{ id: string }, RoomMembers>([
        { name: 'closeSession', role: 'event' },
        { name: 'sessionClosed', role: 'notify' },
        { name: 'disconnected', role: 'notify' },
      ])
      if (!this.isReached || (id && !this.known.has(id))) return room.callError(new Error('Invalid session code'))
      latest += id ? 0 : 1
      const own = id ?? String(latest)
      open.set(own, room)
      room.disconnected(() => void open.delete(own))
      room.closeSession(() => {
        room.callDisconnected()
        room.callSessionClosed()
      })
      return room.callDone({ id: own })
    },

    onMessage() {
      const listener = new VantrelEmitter<unknown, { message: unknown; stop: void }>([
        { name: 'message', role: 'event' },
        { name: 'stop', role: 'notify' },
      ])
      listeners.push(listener)
      return listener.stop(() => void listeners.splice(listeners.indexOf(listener), 1))
    },

    /** Somebody has come, and says so. */
    greet(roomId: string) {
      const message = { type: 'vyd-remote-connection-handshake', data: { roomId } }
      for (const listener of listeners) listener.callMessage(message)
    },
  }
}
