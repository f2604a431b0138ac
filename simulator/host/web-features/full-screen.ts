/*
 * Replaces the page's full screen functions, so that an element fills the simulated phone and not
 * the computer's screen. Requests and exits both go through one function, which restyles the
 * element, records the change in the shared state and sends the page its event. The state can also
 * end full screen from outside, through the listener.
 */
import type { WebFeature } from '../web-feature.ts'

const wholeScreen = {
  position: 'fixed',
  inset: '0',
  width: '100%',
  height: '100%',
  'max-width': 'none',
  'max-height': 'none',
  margin: '0',
  padding: '0',
  border: '0',
}

/** Full screen is the phone's, not this computer's. */
export const install: WebFeature = (page, { state }) => {
  const { document } = page
  let shown: HTMLElement | null = null
  let styleBefore = ''

  function show(element: HTMLElement | null): void {
    // Only an element that was made a popover here needs its old style back. This comes before the
    // new element is taken up, because styleBefore holds one style at a time.
    if (shown && shown.popover !== null) {
      shown.hidePopover()
      shown.popover = null
      shown.style.cssText = styleBefore
    }
    // Set before the state changes: on leaving, the listener then finds nothing shown and doesn't
    // call this function again.
    shown = element
    // The page itself fills the screen already; anything else comes in front of all that is there.
    if (element && element !== document.documentElement && element !== document.body) {
      styleBefore = element.style.cssText
      for (const [name, value] of Object.entries(wholeScreen)) element.style.setProperty(name, value, 'important')
      element.popover = 'manual'
      element.showPopover()
    }
    state.change({ appIsFullScreen: element !== null })
    const target = element ?? document
    target.dispatchEvent(new page.Event('fullscreenchange', { bubbles: true }))
  }

  if (state.current.operatingSystem === 'ios') {
    // An iPhone's pages have no full screen of their own: the host app makes it.
    for (const name of ['requestFullscreen', 'webkitRequestFullscreen', 'webkitRequestFullScreen']) {
      Reflect.deleteProperty(page.Element.prototype, name)
    }
    // Any text other than "requestFullscreen" ends full screen.
    const postMessage = (text: unknown) => show(text === 'requestFullscreen' ? document.documentElement : null)
    Object.assign(page, { webkit: { messageHandlers: { webviewHandler: { postMessage } } } })
  } else {
    page.Element.prototype.requestFullscreen = async function () {
      show(this as HTMLElement)
    }
  }
  document.exitFullscreen = async () => show(null)
  Object.defineProperty(document, 'fullscreenElement', { get: () => shown })
  Object.defineProperty(document, 'fullscreenEnabled', { value: true })

  const stopListening = state.listen(({ appIsFullScreen }) => {
    if (!appIsFullScreen && shown) show(null)
  })
  page.addEventListener('pagehide', stopListening)
  // A page that has just loaded shows nothing in full screen, whatever the kept state says.
  state.change({ appIsFullScreen: false })
}
