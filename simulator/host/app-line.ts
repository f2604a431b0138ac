import type { ServiceResponseRecord } from '#native/services'
import { createPhone, type SimulatedPhone, type Surroundings } from '../phone/phone.ts'
import type { WebFeature } from './web-feature.ts'

const webFeatures = import.meta.glob<WebFeature>('./web-features/*.ts', { eager: true, import: 'install' })

/** What an app on a store's computer takes from the simulator. The rest it has from this computer, as it should. */
const ofComputers = ['./web-features/network.ts', './web-features/desktop-shell.ts']

interface Place {
  phone?: SimulatedPhone
  /** Where several apps run side by side, each has its own frame, and a name under which it stores things. */
  frame?: HTMLIFrameElement | null
  name?: string
  isComputer?: boolean
}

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
export function answerApp(
  surroundings: Surroundings,
  { phone = createPhone(surroundings), frame, name, isComputer }: Place = {},
): () => void {
  const features = Object.entries(webFeatures).filter(([file]) => !isComputer || ofComputers.includes(file))
  phoneHere = phone
  const knownPages = new WeakSet<Document>()

  function openLine({ data, source, origin, ports: [port] }: MessageEvent): void {
    if (data !== 'vantrel-bridge' || origin !== window.location.origin || !port) return
    if (frame && source !== frame.contentWindow) return
    const page = source as Window & typeof globalThis
    const line = phone.connect(answer => port.postMessage(answer))
    port.onmessage = ({ data: record }) => line.receive(record)
    page.addEventListener('pagehide', () => line.close())
    // The app asks until it hears the phone, so one page may open several lines.
    if (!knownPages.has(page.document)) {
      for (const [, install] of features) install(page, surroundings)
      // What the app stores belongs to this phone, and each browser tab is another one.
      Object.defineProperty(page, 'localStorage', {
        value: name ? drawer(page.sessionStorage, name) : page.sessionStorage,
      })
    }
    knownPages.add(page.document)
    port.postMessage('open')
  }

  window.addEventListener('message', openLine)
  return () => window.removeEventListener('message', openLine)
}

/** A part of a storage that holds what one of several apps keeps there. */
function drawer(storage: Storage, name: string): Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> {
  return {
    getItem: key => storage.getItem(`${name}/${key}`),
    setItem: (key, value) => storage.setItem(`${name}/${key}`, value),
    removeItem: key => storage.removeItem(`${name}/${key}`),
  }
}
