import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import {
  type ClientSet,
  createServiceClient,
  LinkType,
  type MemberDescriptor,
  type OutgoingRecord,
  ServiceTransport,
  type TransferItem,
  TransferRequest,
  TransferStatus,
  VantrelEmitter,
} from '#native'
import { createApiFacade } from '../facade/api-facade.ts'
import { Device } from '../model/device.ts'
import { createNode } from '../model/device-node.ts'
// Loaded beforehand, since the clock of these tests does not wait for them.
import './transfer-link.ts'
import './wifi-direct.ts'

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockReturnValue()
  vi.spyOn(console, 'warn').mockReturnValue()
})
afterEach(() => void vi.useRealTimers())

/** Serves the calls of its own client. */
class Loopback extends ServiceTransport {
  static override readonly transportName = 'loopback'

  protected override sendRequest(record: OutgoingRecord): VantrelEmitter {
    queueMicrotask(() => this.onRequest(record))
    return VantrelEmitter.immediate(undefined)
  }

  protected override sendResponse(answer: Parameters<ServiceTransport['onResponse']>[0]): VantrelEmitter {
    this.onResponse(answer)
    return VantrelEmitter.immediate(undefined)
  }
}

type Answer = unknown | VantrelEmitter | ((data: Record<string, unknown>) => unknown)

/** A phone whose transfer service answers so: with a value, with what a function makes of the request, or as an emitter does. */
function phone(answers: { [Request in TransferRequest]?: Answer }) {
  const transport = new Loopback()
  const requests: string[] = []
  transport.registerRequestHandler((command, data) => {
    requests.push(TransferRequest[Number(command)] ?? '')
    const answer = answers[command as TransferRequest]
    const value = typeof answer === 'function' ? answer(data) : answer
    if (value instanceof VantrelEmitter) return value as unknown as VantrelEmitter
    return VantrelEmitter.immediate(value, 'done', value instanceof Error ? 'error' : 'done')
  })
  const transfer = createServiceClient('transfer', transport)
  transfer.initialize()
  const clients = { transfer } as ClientSet
  const device = new Device(clients, createApiFacade(clients), { transfer: 'transfer://1' }, createNode())
  return { device, kit: device.api.transfer, requests }
}

const members = (role: MemberDescriptor['role'], ...names: string[]) => names.map(name => ({ name, role }))

/** The service's end of an open link. */
function openLink() {
  return new VantrelEmitter<
    unknown,
    { ready: void; transferResult: unknown; pong: unknown; transfer: TransferItem[]; ping: string }
  >([
    { name: 'ready', role: 'event', sticky: true },
    ...members('event', 'transferResult', 'inFileProgress', 'pong', 'targetEvent'),
    ...members('notify', 'transfer', 'ping', 'close', 'noMoreItems'),
  ]).callReady()
}

describe('a link to another phone', () => {
  it('settles a batch with its last item', async () => {
    const service = openLink()
    const sent: string[] = []
    service.transfer(items => sent.push(items.map(({ uuid }) => uuid).join()))
    const link = await phone({ [TransferRequest.LinkDevice]: service }).kit.linkDeviceWithDetails({})
    const transferred: string[] = []
    link.emitter.itemTransferred(uuid => transferred.push(uuid))

    const batch = link.transferBatch(['a', 'b', 'c'].map(uuid => ({ uuid, type: 0, details: {} })))
    await vi.advanceTimersByTimeAsync(0)
    service.callTransferResult({
      results: [{ uuid: 'a', transferStatus: TransferStatus.InsufficientStorage }],
      batchSize: 1,
    })
    expect(transferred).toEqual([])
    const last = { uuid: 'c', transferStatus: TransferStatus.InsufficientStorage }
    service.callTransferResult({ results: [last], batchSize: 3 })
    expect(await batch).toEqual({
      status: TransferStatus.InsufficientStorage,
      batchSize: 3,
      failed: new Set(['a', 'c']),
    })
    expect([sent, transferred]).toEqual([['a,b,c'], ['c']])
  })

  it.each([
    ['the same value comes back', (ping: string) => ping, true, 2000],
    ['another value comes back', () => 'someone else', false, 2000],
    ['nothing comes back', () => undefined, false, 32_000],
  ])('is tried with a ping: %s', async (_case, pong, alive, milliseconds) => {
    const service = openLink()
    service.ping(value => void (pong(value) && service.callPong(pong(value))))
    const link = await phone({ [TransferRequest.LinkDevice]: service }).kit.linkDeviceWithDetails({})
    const start = Date.now()
    const answered = link.ping().then(answer => [answer, Date.now() - start])
    await vi.advanceTimersByTimeAsync(40_000)
    expect(await answered).toEqual([alive, milliseconds])
    expect(vi.getTimerCount()).toBe(0)
  })
})

it('is no transfer target when its link server can not be opened', async () => {
  const { kit } = phone({ [TransferRequest.OpenTransferLinkServer]: new Error('port in use') })
  await expect(kit.setAsTransferTarget([LinkType.LAN])).rejects.toThrow('port in use')
})

it('tries ten times to learn how a phone is reached, and then tells an empty address', async () => {
  const { kit, requests } = phone({ [TransferRequest.GetLinkDetails]: new Error('no network') })
  const details = kit.getLinkDetails(LinkType.Hotspot)
  await vi.advanceTimersByTimeAsync(100_000)
  expect(await details).toEqual({ type: LinkType.LAN, details: { address: '', port: 0 } })
  expect(requests).toHaveLength(10)
})

describe('Wi-Fi Direct', () => {
  const details = { type: LinkType.WifiDirect, details: { address: '192.168.49.1' } }
  const progress = () => {
    const texts: string[] = []
    return { texts, update: (text: string) => void texts.push(text), done: () => void texts.push('done') }
  }

  it('brings two phones into one group and links them', async () => {
    let group = ''
    const join = () => {
      group = 'DIRECT-1'
      return details
    }
    const service = openLink()
    const source = phone({
      [TransferRequest.GetWifiDirectGroupName]: () => group,
      [TransferRequest.CreateWifiDirectService]: true,
      [TransferRequest.LinkDevice]: ({ linkDetails }: Record<string, unknown>) => (linkDetails ? service : new Error()),
    })
    const target = phone({
      [TransferRequest.GetWifiDirectGroupName]: () => group,
      [TransferRequest.WifiDirectConnectToPeer]: join,
    })
    const reporter = progress()
    await source.kit.linkDeviceTroughWifiDirect(target.device, reporter)
    expect(reporter.texts).toEqual([
      'Wi-Fi Direct:initializing',
      expect.stringMatching(/^Wi-Fi Direct:broadcasting source device \w{4}$/),
      expect.stringMatching(/^Wi-Fi Direct:searching peer \w{4}$/),
      'done',
    ])
    expect(target.requests).not.toContain('GetLinkDetails')
  })

  it('falls back on a plain link when the phones do not find each other', async () => {
    const source = phone({
      [TransferRequest.GetWifiDirectGroupName]: '',
      [TransferRequest.CreateWifiDirectService]: true,
      [TransferRequest.LinkDevice]: openLink(),
    })
    const target = phone({
      [TransferRequest.GetWifiDirectGroupName]: '',
      [TransferRequest.WifiDirectConnectToPeer]: () => new VantrelEmitter(),
      [TransferRequest.GetWifiDirectLinkDetails]: details,
    })
    const link = source.kit.linkDeviceTroughWifiDirect(target.device, progress())
    await vi.advanceTimersByTimeAsync(60_000)
    await link
    expect(target.requests.filter(name => name === 'WifiDirectConnectToPeer')).toHaveLength(2)
    expect(target.requests.at(-1)).toBe('GetWifiDirectLinkDetails')
  })

  it('waits no longer for a source that never gets ready than for the target', async () => {
    const never = () => new VantrelEmitter()
    const source = phone({
      [TransferRequest.GetWifiDirectGroupName]: 'DIRECT-1',
      [TransferRequest.CreateWifiDirectService]: true,
      [TransferRequest.Control]: never,
    })
    const target = phone({
      [TransferRequest.GetWifiDirectGroupName]: '',
      [TransferRequest.WifiDirectConnectToPeer]: details,
      [TransferRequest.GetWifiDirectLinkDetails]: details,
    })
    void source.kit.linkDeviceTroughWifiDirect(target.device, progress())
    await vi.advanceTimersByTimeAsync(29_000)
    expect(target.requests.at(-1)).toBe('WifiDirectConnectToPeer')
    await vi.advanceTimersByTimeAsync(2000)
    expect(target.requests).toContain('WifiDirectCreateDestroyGroup')
  })

  it('ends its broadcast when it is called off, and asks the phones nothing more', async () => {
    const source = phone({
      [TransferRequest.GetWifiDirectGroupName]: '',
      [TransferRequest.CreateWifiDirectService]: true,
    })
    const target = phone({
      [TransferRequest.GetWifiDirectGroupName]: '',
      [TransferRequest.WifiDirectConnectToPeer]: () => new VantrelEmitter(),
    })
    const over = new AbortController()
    void source.kit.linkDeviceTroughWifiDirect(target.device, progress(), over.signal)
    await vi.advanceTimersByTimeAsync(5000)
    const before = [source, target].map(({ requests }) => requests.length)
    over.abort()
    await vi.advanceTimersByTimeAsync(100_000)
    expect([source, target].flatMap(({ requests }, place) => requests.slice(before[place]))).toEqual([
      'CreateWifiDirectService',
    ])
  })
})
