import { LinkType, type serviceTables, TransferContentType, type TransferItem, TransferStatus } from '#native/services'
import { generateGuid } from '#shared'
import type { Call, Handlers } from '../handlers.ts'
import { decide } from '../permissions.ts'

/** What lies on every simulated phone to be moved: how many of each kind, and how large one is. */
const contents = new Map<TransferContentType, { quantity: number; size: number }>([
  [TransferContentType.Contacts, { quantity: 48, size: 900 }],
  [TransferContentType.Sms, { quantity: 120, size: 300 }],
  [TransferContentType.CallLog, { quantity: 60, size: 120 }],
  [TransferContentType.Calendar, { quantity: 35, size: 400 }],
  [TransferContentType.Images, { quantity: 90, size: 3_200_000 }],
  [TransferContentType.Video, { quantity: 8, size: 88_000_000 }],
  [TransferContentType.Audio, { quantity: 24, size: 6_100_000 }],
  [TransferContentType.Documents, { quantity: 12, size: 700_000 }],
])

function itemsOf(type: TransferContentType): TransferItem[] {
  const { quantity = 0, size = 0 } = contents.get(type) ?? {}
  return Array.from({ length: quantity }, (_, position) => ({
    uuid: `${type}-${position}`,
    type,
    status: TransferStatus.Ok,
    details: { name: `${TransferContentType[type]} ${position + 1}`, size },
  }))
}

const written = (items: TransferItem[]) => ({
  results: items.map(({ uuid }) => ({ uuid, transferStatus: TransferStatus.Ok })),
  batchSize: items.length,
})

function notSupported(): never {
  throw new Error('notSupported')
}

/** The two phones of a link are two pages of this simulator, which reach each other by the target's address. */
const openChannel = (address: unknown) => new BroadcastChannel(`transfer/${address}`)

export function transfer(): Handlers<typeof serviceTables.transfer> {
  const address = generateGuid()
  const ownLink = () => ({ type: LinkType.LAN, details: { address, port: 1 } })
  /** Who listens to the events of the source's and of the target's flow. */
  const flowListeners = { source: new Set<FlowCall>(), target: new Set<FlowCall>() }
  /** What the source told of itself before anyone listened. */
  let untoldSourceInfo: unknown

  async function listenToFlow(side: 'source' | 'target', call: FlowCall) {
    flowListeners[side].add(call)
    if (side === 'source' && untoldSourceInfo !== undefined) {
      call.fire('sourceInfo', untoldSourceInfo)
      untoldSourceInfo = undefined
    }
    await call.stopped()
    flowListeners[side].delete(call)
  }

  function tellFlow(side: 'source' | 'target', data: unknown) {
    const { eventName, eventData } = data as { eventName: string; eventData: unknown }
    for (const call of flowListeners[side]) call.fire(eventName, eventData)
    if (eventName === 'sourceInfo' && flowListeners[side].size === 0) untoldSourceInfo = eventData
  }

  return {
    getSupportedContentTypes: () => [...contents.keys()],
    listItems({ contentTypes, sendEventForXValues }, { fire }) {
      const items = contentTypes.flatMap(itemsOf)
      const step = Math.max(sendEventForXValues, 1)
      for (let start = 0; start < items.length; start += step)
        fire('contentAvailable', items.slice(start, start + step))
    },
    getQuantityAndSize: ({ contentTypes }) =>
      contentTypes.map(type => {
        const { quantity = 0, size = 0 } = contents.get(type) ?? {}
        return { type, quantity, size: quantity * size }
      }),
    writeItems: ({ items }) => written(items),
    listenToContentWrite: (_, { stopped }) => stopped(),

    getLinkDetails: ownLink,
    getSupportedLinkConnectionTypes: () => [LinkType.LAN],
    async openTransferLinkServer(_, { fire, hear, stopped }) {
      const channel = openChannel(address)
      channel.onmessage = ({ data: { items, ping } }) => {
        if (items) fire('itemsArrived', items)
        channel.postMessage(items ? { result: written(items) } : { pong: ping })
      }
      fire('ready')
      await Promise.race([new Promise<void>(resolve => hear('close', resolve)), stopped()])
      channel.close()
    },
    async linkDevice({ linkDetails }, { fire, hear, stopped }) {
      const channel = openChannel(linkDetails.details?.address)
      channel.onmessage = ({ data: { result, pong } }) => (result ? fire('transferResult', result) : fire('pong', pong))
      hear('transfer', items => channel.postMessage({ items }))
      hear('transferBatch', items => channel.postMessage({ items }))
      hear('ping', ping => channel.postMessage({ ping }))
      fire('ready')
      await Promise.race([new Promise<void>(resolve => hear('close', resolve)), stopped()])
      channel.close()
    },
    testConnection({ isTarget }, { fire }) {
      if (isTarget) fire('linkDetails', ownLink())
      return true
    },

    control({ command: { name, data } }, call) {
      if (name === 'setSourceFlowEventListener') return listenToFlow('source', call as FlowCall)
      if (name === 'setTargetFlowEventListener') return listenToFlow('target', call as FlowCall)
      if (name === 'sourceFlowEvent') tellFlow('source', data)
      if (name === 'targetFlowEvent') tellFlow('target', data)
      return name === 'getExtractorStatus' ? { contactsExtractorQueueSize: 0 } : true
    },

    isDefaultSmsAppEnabled: (_, { now }) => now.permissions.defaultSmsApp === 'granted',
    async requestDefaultSmsApp(_, call) {
      await decide(call, ['defaultSmsApp'], 'be your app for text messages')
      return call.now.permissions.defaultSmsApp === 'granted'
    },
    revertDefaultSmsApp(_, { now: { permissions }, change }) {
      const { defaultSmsApp, ...others } = permissions
      change({ permissions: others })
    },

    transfer: notSupported,
    supportWifiDirect: () => false,
    getWifiDirectGroup: () => '',
    createWifiDirectService: notSupported,
    wifiDirectConnectToPeer: notSupported,
    getWifiDirectLinkDetails: notSupported,
    wifiDirectCreateDestroyGroup: notSupported,
  }
}

type FlowCall = Call<Record<string, unknown>>
