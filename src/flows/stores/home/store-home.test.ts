import { expect, test, vi } from 'vitest'
import type { Device } from '#device'
import { VantrelEmitter } from '#native'
import { deferred } from '#shared'
import { registerFlow } from '../../hooks/hooks.testing.ts'
import type { JourneyFlow } from '../../journey.ts'
import { answer, fakeApis, fakePhone, runFlow, testDevice } from '../../toolkit/stage.testing.ts'
import { retailDockyraFlow } from './retail-dockyra-flow.ts'

/** A store's computer with two boxes, to which the test brings phones, and these journeys. */
async function openStore(journeys: Record<string, JourneyFlow>) {
  for (const [name, flow] of Object.entries(journeys)) registerFlow(name, flow)
  const document = {
    strings: { english: { store_tab_works: '${tab}$ works' } },
    tabs: [
      { kitId: '1', tabName: 'Counter 1' },
      { kitId: '2', tabName: 'Counter 2' },
    ],
    features: Object.keys(journeys).map(id => ({ id, icon: { icon: 'build' }, handlerData: { flow: id } })),
  }
  fakePhone({ documents: { 'flows/retailDockyra': document } })
  const boxes: Record<string, ReturnType<typeof createBox>> = { 1: createBox(), 2: createBox() }
  fakeApis({
    deviceManager: { defaultDevice: testDevice(), getByMapping: async () => ({ getKit: (id: string) => boxes[id] }) },
    host: { getHostName: () => answer('store') },
    net: { isConnected: () => answer(true) },
  })
  const agent = runFlow(retailDockyraFlow)
  const screen = await agent.sees('RetailDockyra')
  await vi.waitFor(() => expect(boxes[2]?.isWatched).toBe(true))
  return {
    agent,
    screen,
    box: (id: string) => boxes[id] as ReturnType<typeof createBox>,
    launch: (featureId: string, tabId = '1') => screen.event('launchFeature', { featureId, tabId }),
  }
}

function createBox() {
  const phones = new Set<Device>()
  const members = ['added', 'removed', 'remote', 'remoteDetails'] as const
  const monitor = new VantrelEmitter<unknown, Record<(typeof members)[number], Device>>(
    members.map(name => ({ name, role: 'event' })),
  )
  const computer: object = { tree: () => computer, added: () => computer, removed: () => computer }
  return {
    isWatched: false,
    kit: { children: () => [], getPdmClient: () => ({ stickyListener: () => computer }) },
    getDevicesList: () => [...phones],
    monitor() {
      this.isWatched = true
      return Object.assign(monitor, { callStop: () => {} })
    },
    plug(phone: Device) {
      phones.add(phone)
      monitor.callAdded(phone)
    },
    unplug(phone: Device) {
      phones.delete(phone)
      phone.hasLeft = true
      monitor.callRemoved(phone)
    },
  }
}

test('the app stays open while its end would leave a phone useless, and says which one', async () => {
  const closing = vi.fn()
  vi.stubGlobal('addEventListener', (_: string, listener: () => void) => closing.mockImplementation(listener))
  const installed = deferred<void>()
  const { agent, screen, launch } = await openStore({
    async install({ event }) {
      event('toggleCloseButton', { show: false })
      await installed.promise
      event('toggleCloseButton', { show: true })
      return new Promise(() => {})
    },
  })
  launch('install', '2')
  await vi.waitFor(() => expect(screen.input.currentlyRunningFlowTabs).toEqual(['2']))
  const close = { preventDefault: vi.fn() }
  await vi.waitFor(() => {
    closing(close)
    expect(close.preventDefault).toHaveBeenCalled()
  })
  screen.event('logoutSelected', {})
  await vi.waitFor(() =>
    expect(screen.input.viewAlerts).toMatchObject([{ sourceTabId: '2', title: 'Counter 2 works' }]),
  )

  installed.resolve()
  await vi.waitFor(() => expect(screen.input.viewAlerts).toEqual([]))
  screen.event('logoutSelected', {})
  await agent.result
})
