import { sleep, within } from '#shared'
import { logError } from '../widgets/log.ts'

declare global {
  interface Window {
    /** What the host app of an iPhone hears from its page. */
    webkit?: { messageHandlers?: { webviewHandler?: { postMessage(text: string): void } } }
  }
}

/** The phone needs so long to make room, in milliseconds. */
const settlingTime = 300

/** Some phones neither grant full screen nor refuse it. The test begins without after that time, in milliseconds. */
const patience = 1000

/** The names under which browsers know full screen, the standard one first. */
const ways = [
  { element: 'fullscreenElement', request: 'requestFullscreen', exit: 'exitFullscreen' },
  { element: 'webkitFullscreenElement', request: 'webkitRequestFullscreen', exit: 'webkitExitFullscreen' },
  { element: 'mozFullScreenElement', request: 'mozRequestFullScreen', exit: 'mozCancelFullScreen' },
  { element: 'msFullscreenElement', request: 'msRequestFullscreen', exit: 'msExitFullscreen' },
] as const

type Switch = (options?: FullscreenOptions) => unknown
const page = document as unknown as Record<string, unknown>
const root = document.documentElement as unknown as Record<string, Switch | undefined>

/** Whether full screen was ever asked of the host app, and is on there. Only the page's own can be read. */
const host = { wasAsked: false, isFull: false }

/** What the phone has not granted yet can't be left either. */
let entering: Promise<unknown> = Promise.resolve()

const isFullScreen = () => host.isFull || ways.some(({ element }) => page[element])

/** Gives the page the whole screen, if the phone and the customer let it. */
export async function enterFullScreen(): Promise<void> {
  if (isFullScreen()) return
  const { webviewHandler } = window.webkit?.messageHandlers ?? {}
  const way = ways.find(({ request }) => root[request])
  try {
    if (way) {
      entering = Promise.resolve(root[way.request]?.({ navigationUI: 'hide' }))
      await within(patience, entering)
    } else if (webviewHandler) {
      webviewHandler.postMessage('requestFullscreen')
      Object.assign(host, { wasAsked: true, isFull: true })
    }
  } catch (error) {
    logError('Full screen was refused', error)
  }
  await sleep(settlingTime)
}

export async function exitFullScreen(): Promise<void> {
  if (host.wasAsked) {
    window.webkit?.messageHandlers?.webviewHandler?.postMessage('exitFullscreen')
    host.isFull = false
  }
  await entering.catch(() => {})
  try {
    const way = ways.find(({ element }) => page[element])
    if (way) await (page[way.exit] as Switch).call(document)
  } catch (error) {
    logError('Full screen could not be left', error)
  }
}
