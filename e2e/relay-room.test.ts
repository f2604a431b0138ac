import type { Frame } from 'playwright-core'
import { build, type Rolldown } from 'vite'
import { expect, inject, onTestFinished, test } from 'vitest'
import { startLine } from '../simulator/server/line.testing.ts'
import type { Device } from '../src/device/index.ts'
import type { DeviceTools } from './device-api.ts'
import { openPhone } from './phone.ts'

declare const tools: DeviceTools
/** What the store's page keeps for the test. */
declare const remote: Promise<Device>
declare const gone: Promise<Device>
declare const heard: number[]

/** The device API as one script, for a page that has no screen for what it can do. */
async function bundleDeviceApi(): Promise<string> {
  const lib = { entry: 'e2e/device-api.ts', formats: ['es' as const] }
  const rolldownOptions = { output: { codeSplitting: false } }
  const options = { configFile: false, logLevel: 'error' } as const
  const [{ output }] = (await build({ ...options, build: { write: false, lib, rolldownOptions } })) as [
    Rolldown.RolldownOutput,
  ]
  return output[0].code
}

async function openDeviceApi(body: string) {
  const { page } = await openPhone()
  // The page runs only what its own server hands out.
  await page.route('**/device-api.js', route => route.fulfill({ contentType: 'text/javascript', body }))
  const screen = (await (await page.waitForSelector('iframe')).contentFrame()) as Frame
  await screen.addScriptTag({ url: 'device-api.js', type: 'module' })
  await screen.waitForFunction('window.tools')
  return { page, screen }
}

test('two phones meet by a code, lose nothing when the line is cut, and part when one falls silent', async () => {
  const deviceApi = await bundleDeviceApi()
  const [store, phone] = [await openDeviceApi(deviceApi), await openDeviceApi(deviceApi)]
  await store.page.clock.install()
  const code = await store.screen.evaluate(async () => {
    const ports = await tools.api.deviceManager.getByMapping({ table: {} })
    const monitor = ports.getKit('table').monitor()
    const heard: number[] = []
    tools.api.relay.onMessage().message(message => heard.push((message as { number: number }).number))
    const remote = new Promise(resolve => monitor.remote(({ device }) => resolve(device)))
    const gone = new Promise(resolve => monitor.removed(resolve))
    Object.assign(window, { heard, remote, gone })
    return new Promise<string>(resolve => monitor.remoteDetails(({ id }) => resolve(id)))
  })

  const line = await startLine(Number(new URL(inject('address')).port))
  onTestFinished(line.close)
  await phone.screen.evaluate(
    async ([code, port]) => {
      const { server } = await tools.readRelayConfiguration(tools.api)
      const relayServerURL = server.relayServerURL.replace(location.port, String(port))
      await tools.api.relay.setAsRelayEndpoint(code, '', { ...server, relayServerURL }).promise()
    },
    [code, line.port] as const,
  )
  const askModel = async () => {
    const device = await remote
    return device.query([device.values.Model]).then(facts => facts[device.values.Model])
  }
  expect(await store.screen.evaluate(askModel)).toBe('AM-720')

  line.cutAfter(100_000, 'up')
  await phone.screen.evaluate(code => {
    for (let number = 0; number < 10; number++) tools.api.relay.sendMessage({ number, long: 'x'.repeat(30_000) }, code)
  }, code)
  await store.screen.waitForFunction(() => heard.length >= 10)
  expect(await store.screen.evaluate(askModel)).toBe('AM-720')
  expect(await store.screen.evaluate(() => heard)).toEqual([0, 1, 2, 3, 4, 5, 6, 7, 8, 9])

  await phone.page.close()
  await store.page.clock.fastForward(45_000)
  await store.screen.evaluate(() => gone.then(() => {}))
})
