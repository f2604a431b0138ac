import { deferred } from '#shared'
import type { OutgoingRecord } from './service-transport.ts'
import type { ServiceResponseRecord } from './services/wire-records.ts'

/** How long the host app may take to open its side. */
const openingTime = 10_000

/** The page's one line to the phone's services, shared by the transports of all services. */
export interface HostBridge {
  send(record: OutgoingRecord): void
  onAnswer(listener: (answer: ServiceResponseRecord) => void): void
}

let bridge: Promise<HostBridge> | undefined

/**
 * Opens the line by handing the host app one end of a message channel. The host answers on it once it can carry
 * records; until then calls wait, and if it never does the line fails.
 */
export function openHostBridge(host: Window = window.parent): Promise<HostBridge> {
  bridge ??= connect(host)
  return bridge
}

async function connect(host: Window): Promise<HostBridge> {
  const opened = deferred<void>()
  const answerListeners: ((answer: ServiceResponseRecord) => void)[] = []
  const { port1: line, port2: hostEnd } = new MessageChannel()
  line.onmessage = ({ data }) => {
    if (data === 'open') opened.resolve()
    else for (const listener of answerListeners) listener(data)
  }
  host.postMessage('vantrel-bridge', '*', [hostEnd])
  const timer = setTimeout(() => opened.reject(new Error('The phone does not answer')), openingTime)
  await opened.promise
  clearTimeout(timer)
  return {
    send: record => line.postMessage(record),
    onAnswer: listener => void answerListeners.push(listener),
  }
}
