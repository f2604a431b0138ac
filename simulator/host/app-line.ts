import type { ServiceResponseRecord } from '#native/services'
import { createPhone, type Surroundings } from '../phone/phone.ts'
import type { WebFeature } from './web-feature.ts'

const webFeatures = Object.values(
  import.meta.glob<WebFeature>('./web-features/*.ts', { eager: true, import: 'install' }),
)

/** The phone on this page. */
let phoneHere: ReturnType<typeof createPhone> | undefined

/** Calls a service of the phone as an app would. Answers how to tell the call something. */
export function callPhone(
  service: string,
  request: { command: number; data: object },
  onAnswer: (answer: ServiceResponseRecord) => void,
): (name: string, notification?: unknown) => void {
  const context = crypto.randomUUID()
  const line = phoneHere?.connect(onAnswer)
  line?.receive({ context, service, request })
  return (name, notification) => line?.receive({ context, service, role: 'notify', name, notification })
}

/** Lets the app in the frame reach the phone, each time its page loads. Returns the way to stop. */
export function answerApp(surroundings: Surroundings): () => void {
  const phone = createPhone(surroundings)
  phoneHere = phone
  const knownPages = new WeakSet<Document>()

  function openLine({ data, source, origin, ports: [port] }: MessageEvent): void {
    if (data !== 'vantrel-bridge' || origin !== window.location.origin || !port) return
    const page = source as Window & typeof globalThis
    const line = phone.connect(answer => port.postMessage(answer))
    port.onmessage = ({ data: record }) => line.receive(record)
    page.addEventListener('pagehide', () => line.close())
    // The app asks until it hears the phone, so one page may open several lines.
    if (!knownPages.has(page.document)) {
      for (const install of webFeatures) install(page, surroundings)
      // What the app stores belongs to this phone, and each browser tab is another one.
      Object.defineProperty(page, 'localStorage', { value: page.sessionStorage })
    }
    knownPages.add(page.document)
    port.postMessage('open')
  }

  window.addEventListener('message', openLine)
  return () => window.removeEventListener('message', openLine)
}
