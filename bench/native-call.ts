import { clientSets, initializeNativeClientSets } from '#native'
import { timesAsLong } from './times-as-long.ts'

const { power } = clientSets.default

/** A call of a native service over the bridge, from a phone that answers at once, against a bare message round trip. */
export function nativeCall(): Promise<number> {
  return timesAsLong(makeNativeCalls, sendMessages, 1000)
}

/** Calls a native service this often, each time once the answer to the last call is there. */
export async function makeNativeCalls(count: number): Promise<void> {
  for (let call = 0; call < count; call++) await power.isPowerSaveModeEnabled().promise()
}

const { port1: near, port2: far } = new MessageChannel()
far.onmessage = ({ data }) => far.postMessage(answerTo(data))

/** Sends the record of such a call there and back. */
async function sendMessages(count: number): Promise<void> {
  const context = crypto.randomUUID()
  for (let message = 0; message < count; message++) {
    const answered = new Promise(resolve => {
      near.onmessage = resolve
    })
    near.postMessage({ context, service: 'power', request: { command: 1, data: {} }, client: { id: context } })
    await answered
  }
}

/** Connects the app's clients as on a phone. Here this page is the phone as well. */
function connectServices(): void {
  window.addEventListener('message', ({ data, ports: [port] }) => {
    if (data !== 'vantrel-bridge' || !port) return
    port.onmessage = ({ data: record }) => port.postMessage(answerTo(record))
    port.postMessage('open')
  })
  const overBridge = [{ name: 'webView', connectionInfo: {} }]
  const services = Object.keys(clientSets.default).map(service => [service, overBridge])
  initializeNativeClientSets({ default: Object.fromEntries(services) })
}
connectServices()

function answerTo({ context }: { context: string }) {
  return { context, role: 'done', name: 'done', data: false }
}
