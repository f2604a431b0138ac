import { createRoot, type Root } from 'react-dom/client'
import type { ThemeConfiguration } from '#contracts'
import { type DeflatedNode, LocalTransport } from '#engine'
import { viewsLoaded, Wrapper } from '#views'
import { loadCleaner } from '../../src/views/widgets/text/markup.tsx'
import { drawTest, passTime } from './draw-test.ts'
import { inspect } from './inspect.ts'

const gallery = { draw, drawTest: drawTestAlone, passTime, settled, setTextSize, inspect }
declare global {
  interface Window {
    /** What a test calls to look at views, and at tests of the test library. */
    gallery: typeof gallery
  }
}
window.gallery = gallery
// Pages that capture the phone's Back would lead out of the gallery.
Object.assign(history, { pushState: () => {}, replaceState: () => {}, go: () => {} })

let root: Root | undefined
let endTest = () => {}

function clear(): void {
  root?.unmount()
  root = undefined
  endTest()
  endTest = () => {}
}

/** Draws a view, and what is inside it, as the engine would have it drawn. What was there before is gone. */
async function draw(tree: DeflatedNode, theme: ThemeConfiguration): Promise<void> {
  clear()
  root = createRoot(document.getElementById('main') as HTMLElement)
  const transport = new LocalTransport()
  const listening = new Promise<void>(resolve => transport.onSyncView(resolve))
  root.render(<Wrapper transport={transport} />)
  await listening
  transport.sendViewerParameters({ theme })
  transport.sendViewTree([tree])
  await settled()
}

async function drawTestAlone(...drawn: Parameters<typeof drawTest>): Promise<void> {
  clear()
  endTest = await drawTest(...drawn)
  await settled()
}

async function setTextSize(textSize: string): Promise<void> {
  document.documentElement.style.fontSize = textSize
  await nextFrame()
  // An open popover looks for its new place that much later.
  if (document.querySelector('.MuiPopover-root')) await new Promise(resolve => setTimeout(resolve, 200))
  await settled()
}

/** Waits until everything is there, and brings whatever moves to its end. */
async function settled(): Promise<void> {
  await Promise.all([viewsLoaded(), loadCleaner()])
  const unknown = [...document.querySelectorAll(':not(:defined)')]
  await Promise.all(unknown.map(({ localName }) => customElements.whenDefined(localName)))
  await Promise.all([...document.querySelectorAll('video')].map(videoSettled))
  await Promise.all([...document.querySelectorAll('iframe')].map(documentSettled))
  await document.fonts.ready
  await Promise.all([...document.images].map(image => image.decode().catch(() => {})))
  do {
    for (let moving = movements(); moving.length > 0; moving = movements()) for (const one of moving) one.finish()
    await nextFrame()
  } while (movements().length > 0)
}

/** Its file has begun, or can't be played. What the page makes of that comes first. */
async function videoSettled(video: HTMLVideoElement): Promise<void> {
  if (!video.getAttribute('src') || video.readyState > 1 || video.error) return
  await new Promise(resolve => {
    for (const event of ['loadeddata', 'error']) video.addEventListener(event, resolve, { once: true })
  })
}

/** The document that a view brings along has loaded. What the page makes of that comes first. */
async function documentSettled(frame: HTMLIFrameElement): Promise<void> {
  const page = frame.contentDocument
  if (!frame.srcdoc || !page || (page.URL === 'about:srcdoc' && page.readyState === 'complete')) return
  await new Promise(resolve => frame.addEventListener('load', resolve, { once: true }))
}

/** What still moves, but for progress, which may do so for ever. */
function movements(): Animation[] {
  return document.getAnimations().filter(({ playState, effect }) => {
    const { target } = effect as KeyframeEffect
    return playState === 'running' && !target?.closest('[role=progressbar]')
  })
}

function nextFrame(): Promise<void> {
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)))
}
