import { createServer, type ServerResponse } from 'node:http'
import type { AddressInfo } from 'node:net'
import { text } from 'node:stream/consumers'
import { onTestFinished, vi } from 'vitest'
import { apiRoot, ContextLogger, type LogContext, type LoggingApi } from '#device'
import { ConfigurationRequest, DeviceRequestInfoCodes, HostRequest } from '#native'
import { LogSeverity } from '#shared'
import { testPhone } from '../device/phone.testing.ts'

export interface CloudRequest {
  query: string
  variables: Record<string, unknown>
  headers: Record<string, unknown>
}

/** What the service does with a request: it answers with data, or does as it likes with the response. */
type Answer = (request: CloudRequest, response: ServerResponse) => unknown

/**
 * For tests: the maker's cloud behind real HTTP, and the app's own phone, whose stores name it. Stores that `stores` names
 * are as it says.
 */
export async function startCloud(answer: Answer, stores: Record<string, unknown> = {}) {
  const requests: CloudRequest[] = []
  const server = createServer(async (request, response) => {
    const asked = { ...JSON.parse(await text(request)), headers: request.headers }
    requests.push(asked)
    const data = await answer(asked, response)
    if (data === undefined) return
    response.setHeader('Content-Type', 'application/json; charset=utf-8')
    response.end(JSON.stringify({ data }))
  })
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  const apiUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  // The cloud is on the app's own origin, as behind its host app.
  vi.stubGlobal('location', new URL(apiUrl))
  onTestFinished(() => {
    vi.unstubAllGlobals()
    server.closeAllConnections()
    server.close()
  })

  const facts: Record<string, string> = {
    eid: '354078122334012',
    make: 'Aldermoor',
    model: 'AM-720',
    operatingSystem: 'Android',
    softwareVersion: '14/34',
  }
  const subscriberId = '234309900123456'
  let token: string | Error = 'secret-token'
  const phone = testPhone({
    auth() {
      if (token instanceof Error) throw token
      return { token }
    },
    configuration: (command, { configurationStoreName: name }) =>
      command === ConfigurationRequest.GetRemote ? (stores[String(name)] ?? { apiUrl }) : undefined,
    connectivity: () => ({ subscriberId }),
    device: (_, { values }) => ({
      values: (values as { key: number }[]).map(({ key }) => ({
        key,
        value: facts[DeviceRequestInfoCodes[key] ?? ''],
      })),
    }),
    keystore: () => ({ tradeIn: { key: 'trade-in-key' } }),
    host: command => (command === HostRequest.GetIdentifiers ? { account: ['kintavo', 'a', 'b', 'c'] } : undefined),
  })
  for (const name of ['auth', 'configuration', 'host'] as const) {
    Object.defineProperty(apiRoot.api, name, { value: phone.api[name], configurable: true })
    onTestFinished(() => void Reflect.deleteProperty(apiRoot.api, name))
  }
  return {
    ...phone,
    /** What the phone says of itself, by the name of its code; the test may change it. */
    facts,
    /** What the service was asked, in order. */
    cloudRequests: requests,
    /** The phone's token from now on, or why there is none. */
    setToken(next: string | Error) {
      token = next
    },
  }
}

/** A logger whose records the test can read. */
export function testLogger(context?: LogContext) {
  const records: { type: string; data: unknown; context: LogContext }[] = []
  const log = (_severity: LogSeverity, type: string, data: unknown, context: LogContext) =>
    records.push(structuredClone({ type, data, context }))
  return { logger: new ContextLogger({ severity: LogSeverity, log } as unknown as LoggingApi, context), records }
}
