import { type TransferContentType, type TransferItem, TransferStatus } from '#native/services'
import { sleep } from '#shared'
import type { Call } from './handlers.ts'
import { networkOf, receive, receptionOf } from './movable-content.ts'

/** A ping with this id asks the target to stop. */
const cancelId = '00000000-0000-0000-0000-000000000001'

/** How long a batch takes: a moment each, and the more the larger it is. */
const moment = 40
const bytesPerMillisecond = 150_000
const step = 250

/** What the two phones say to each other. They are two pages of one browser, and meet at the target's address. */
interface Words {
  items?: TransferItem[]
  result?: { results: { uuid: string; transferStatus: TransferStatus }[]; batchSize: number }
  progress?: { id: string; size: number; type: TransferContentType }
  ping?: unknown
  pong?: unknown
  test?: string
  passed?: string
  /** The network that the speaker is on. */
  network?: string
}

/** One phone's end of the link. Nothing gets through while the phone has no Wi-Fi, and nothing is lost by that. */
export function openLine(address: unknown, call: Pick<Call, 'now' | 'state'>, hear: (words: Words) => unknown) {
  const channel = new BroadcastChannel(`transfer/${address}`)
  let isOpen = true
  /** Runs one after another what needs Wi-Fi. */
  const inTurn = () => {
    let last = Promise.resolve()
    return (act: () => unknown) => {
      last = last.then(async () => {
        while (isOpen && !call.now.wifi) await sleep(step)
        if (isOpen) await act()
      })
    }
  }
  const [speak, listen] = [inTurn(), inTurn()]
  channel.onmessage = ({ data }) => listen(() => hear(data))
  return {
    say: (words: Words) => speak(() => channel.postMessage({ ...words, network: networkOf(call.now) })),
    get isOpen() {
      return isOpen
    },
    close() {
      isOpen = false
      channel.close()
    },
  }
}

interface TargetEvents {
  ready: void
  itemsArrived: unknown
  inFileProgress: unknown
  cancel: unknown
}

/** Writes what the other phone sends, one batch after another. Without a hotspot, that has to be on the same network. */
export function openTarget(address: unknown, isHotspot: boolean, call: Call<TargetEvents>) {
  let isCancelled = false
  const line = openLine(address, call, async ({ items, ping, network }) => {
    if (!isHotspot && network !== networkOf(call.now)) return
    if (ping === cancelId) {
      isCancelled = true
      call.fire('cancel', undefined)
    }
    if (ping !== undefined) line.say({ pong: ping })
    if (items && !isCancelled) await write(items)
  })

  async function write(items: TransferItem[]): Promise<void> {
    const [{ uuid: id = '', type = 0 } = {}] = items
    const size = items.reduce((sum, { details }) => sum + Number(details.size ?? 0), 0)
    const transferStatus = receptionOf(call.now, type, size)
    if (transferStatus === TransferStatus.Ok) {
      for (let arrived = step * bytesPerMillisecond; arrived < size; arrived += step * bytesPerMillisecond) {
        await sleep(step)
        while (line.isOpen && !call.now.wifi) await sleep(step)
        if (!line.isOpen) return
        call.fire('inFileProgress', { id, size: arrived, type })
        line.say({ progress: { id, size: arrived, type } })
      }
      await sleep(moment)
      const things = items.map(({ details: { name, size }, uuid }) => ({
        name: String(name ?? uuid),
        size: Number(size ?? 0),
      }))
      call.change(receive(call.now, type, things))
    }
    // Records are counted by their batch, files by themselves.
    const batchSize = items.length > 1 ? size : 0
    call.fire('itemsArrived', { results: items.map(item => ({ ...item, status: transferStatus })), batchSize })
    line.say({ result: { results: items.map(({ uuid }) => ({ uuid, transferStatus })), batchSize } })
  }
  return line
}
