import { createServer } from 'node:http'
import type { AddressInfo, Socket } from 'node:net'
import type { Page } from 'playwright-core'
import { Server } from 'socket.io'
import { inject, onTestFinished } from 'vitest'
import type { serviceTables } from '#native/services'
import { createPhone, type SimulatedPhone } from '../simulator/phone/phone.ts'
import { type PhoneState, type SharedState, shareState } from '../simulator/phone/phone-state.ts'
import { readyPhones } from '../simulator/phone/ready-phones.ts'
import { unattended } from '../simulator/phone/unattended.ts'
import { layOnBench } from '../simulator/store/cables.ts'
import { newStore, type ReadyPhone } from '../simulator/store/kept-store.ts'
import { computerServices } from '../simulator/store/services/index.ts'
import { failOnErrors, newContext } from './phone.ts'

interface ServedApp {
  /** The page that is all app: nothing is around it. */
  app: Page
  /** Ends the program that has the services. What it knew is still there when it starts again. */
  stop(): Promise<void>
  start(): Promise<void>
}

/**
 * Opens the app where its services are a program of their own on the same machine, which the app reaches over a socket and
 * which can be stopped: a phone's, unless there are phones for a store's counter. Nobody answers for the `missing` service.
 */
export async function openServedPhone(
  differences: Partial<PhoneState> = {},
  missing?: keyof typeof serviceTables,
): Promise<ServedApp> {
  const state = shareState({ ...readyPhones['Healthy Android'](), ...differences })
  return openServed(createPhone({ ...unattended(state), askPermission: async () => 'granted' }), false, missing)
}

/** The same in a store, with phones that can be plugged in: `phones.Galaxy.change({ box: 1 })`. */
export async function openServedStore(
  phones: { [Name in ReadyPhone]?: Partial<PhoneState> },
  computer: Partial<PhoneState> = {},
) {
  const store = newStore()
  const onBench: Partial<Record<ReadyPhone, SharedState>> = {}
  for (const [name, differences] of Object.entries(phones) as [ReadyPhone, Partial<PhoneState>][]) {
    const state = shareState({ ...(store.phones[name] as PhoneState), ...differences })
    onTestFinished(layOnBench({ state, phone: createPhone(unattended(state)) }))
    onBench[name] = state
  }
  const state = shareState({ ...store.computer, ...computer })
  return { ...(await openServed(createPhone(unattended(state), computerServices()), true)), phones: onBench }
}

async function openServed(machine: SimulatedPhone, isStore: boolean, missing = ''): Promise<ServedApp> {
  const address = inject('address')
  if (!address) throw new Error('The app could not be built, so nothing can be tried in it')
  const { port, stop, start } = await serve(machine)
  const context = await newContext(isStore ? { width: 1600, height: 900 } : { width: 360, height: 640 })
  failOnErrors(context, /WebSocket/)
  const app = await context.newPage()
  const path = isStore ? 'store/app/' : 'app/'
  // The same services, at another place.
  await app.route('**/native-configuration.js', async route => {
    const script = await (await route.fetch()).text()
    const body = `${script}
      for (const set of Object.values(window.nativeConfiguration))
        for (const service of Object.keys(set))
          set[service] = [
            { name: 'webSocket', connectionInfo: { hostname: '127.0.0.1', port: service === '${missing}' ? 1 : ${port} } },
          ]`
    await route.fulfill({ body, contentType: 'text/javascript' })
  })
  await app.goto(new URL(path, address).href)
  return { app, stop, start }
}

/** Carries the records of a machine's services over sockets, as a program on a port of its own does. */
async function serve(machine: SimulatedPhone) {
  let port = 0
  let sockets: Server
  const lines = new Set<Socket>()
  async function start(): Promise<void> {
    const http = createServer()
    http.on('connection', line => {
      lines.add(line)
      line.on('close', () => lines.delete(line))
    })
    sockets = new Server(http, { transports: ['websocket'] })
    sockets.on('connection', socket => {
      const line = machine.connect(answer => socket.send(JSON.stringify(answer)))
      socket.on('message', text => line.receive(JSON.parse(text)))
      socket.on('disconnect', () => line.close())
    })
    await new Promise<void>(resolve => http.listen(port, '127.0.0.1', resolve))
    port = (http.address() as AddressInfo).port
  }
  const stop = () => {
    // A program that dies says nothing any more.
    for (const line of lines) line.destroy()
    return sockets.close()
  }
  await start()
  onTestFinished(stop)
  return { port, start, stop }
}
