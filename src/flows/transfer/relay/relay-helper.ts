import { apiRoot, greetingType, type PortMonitor, type RelayApi, type RelayRoom, readRelayConfiguration } from '#device'
import { type Deferred, debugLog, deferred, isRecord, whenAborted } from '#shared'

const log = debugLog('qor:flows:utils:relay')

/** One room in which this phone can be reached. */
interface Endpoint {
  emitter: ReturnType<RelayApi['setAsRelayEndpoint']>
  /** Somebody works with this phone through it. */
  isJoined: boolean
  /** This phone has closed it. */
  isClosedHere: boolean
  /** Settles when the session is over, with whether it was this phone that ended it. */
  ending: Deferred<boolean>
}

/** The logical ports that stand for the two phones of a pair. */
const pairMapping = {
  0: {
    address: '',
    children: [
      {
        address: 1,
        instanceIds: [
          { address: 1, instanceId: 'target' },
          { address: 2, instanceId: 'source' },
        ],
      },
    ],
  },
}

export type RelayHelper = ReturnType<typeof createRelayHelper>

/**
 * Lets somebody else reach this phone through a room of the relay, whose id is the code that one side shows and the other
 * enters. A greeting counts only from a room that was opened here. The helper hears greetings until the signal aborts.
 */
export function createRelayHelper(signal?: AbortSignal) {
  const { relay } = apiRoot.api
  const endpoints = new Map<string, Endpoint>()
  let current: Endpoint | undefined
  let greeting = deferred<string>()

  const listener = relay.onMessage().message(message => {
    const { type, data } = isRecord(message) ? message : {}
    const roomId = isRecord(data) ? String(data.roomId) : ''
    const endpoint = endpoints.get(roomId)
    if (type !== greetingType || !endpoint || endpoint.isClosedHere) return
    // Codes may have led two here at once. The phone is for the first.
    if ([...endpoints.values()].some(other => other !== endpoint && other.isJoined)) return close(endpoint)
    endpoint.isJoined = true
    current = endpoint
    greeting.resolve(roomId)
    greeting = deferred()
  })
  if (signal) whenAborted(signal, () => listener.callStop())

  /** Enters the room of that id, or a new one. The signal closes it, unless somebody has come by then. */
  async function setRelayEndpoint(roomId?: string, signal?: AbortSignal): Promise<RelayRoom> {
    const { server } = await readRelayConfiguration(apiRoot.api)
    const emitter = relay.setAsRelayEndpoint(roomId, '', server)
    const endpoint: Endpoint = { emitter, isJoined: false, isClosedHere: false, ending: deferred() }
    // Somebody may have come by an earlier code meanwhile.
    if (!signal?.aborted) current = endpoint
    // The greeting may come before the word that this phone is in the room.
    if (roomId) endpoints.set(roomId, endpoint)
    const leave = (id = '') => {
      if (endpoints.get(id) === endpoint) endpoints.delete(id)
      endpoint.ending.resolve(endpoint.isClosedHere)
    }
    try {
      const room = await emitter.promise()
      endpoints.set(room.id, endpoint)
      emitter.disconnected(() => leave(room.id))
      if (signal) whenAborted(signal, () => endpoint.isJoined || close(endpoint))
      return room
    } catch (error) {
      log('No room could be entered: %o', error)
      leave(roomId)
      throw error
    }
  }

  return {
    setRelayEndpoint,

    /** Opens a new room, whose id is the code to show. */
    setupCodeEndpoint: (signal?: AbortSignal) => setRelayEndpoint(undefined, signal),

    /** Has the phone's own scanner read the code that the other side shows. */
    async setupQrEndpoint(): Promise<RelayRoom | undefined> {
      const { result } = await apiRoot.api.device.control.execute('', 'scan').promise()
      const scanned: unknown = JSON.parse(String(result.value))
      return isRecord(scanned) ? setRelayEndpoint(String(scanned.id)) : undefined
    },

    /** Ends the current session, and settles once it is over. */
    async disconnect(): Promise<void> {
      if (!current) return
      close(current)
      await current.ending.promise
    },

    /** Waits until somebody can work with this phone, and tells in which room. */
    connection: (): Promise<string> => greeting.promise,

    /** Waits for the end of the current session: whether it was this phone that ended it. */
    disconnection: async (): Promise<boolean> => current?.ending.promise ?? true,

    /** Finds phones that show a code of their own, until the signal aborts. */
    async getDeviceManager(signal: AbortSignal): Promise<{ monitor: PortMonitor }> {
      const ports = await apiRoot.api.deviceManager.getByMapping(pairMapping)
      const monitor = ports.getKit(0).monitor()
      whenAborted(signal, () => monitor.callStop())
      return { monitor }
    },
  }
}

/** Tells the other side, if there is one, and leaves the room. */
function close(endpoint: Endpoint): void {
  if (endpoint.isClosedHere) return
  endpoint.isClosedHere = true
  endpoint.emitter.callCloseSession()
}
