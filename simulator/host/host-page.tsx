/*
 * Draws the simulated phone, with the app in an iframe, next to the controls that change it. What
 * is shown follows the shared state, to which React subscribes, so a change made by a control or
 * by the app draws the page anew. Whatever the phone has to show in front of the app waits in a
 * queue, whose first entry lies over the iframe. The hook that keeps this queue also makes the
 * surroundings that are handed to answerApp, and through them new entries come in.
 */
import { useEffect, useRef, useState, useSyncExternalStore } from 'react'
import { CameraPosition } from '#native/services'
import type { SharedState } from '../phone/phone-state.ts'
import { answerApp } from './app-line.ts'
import { Controls } from './controls/controls.tsx'
import { secondPhone } from './kept-phone.ts'
import { Notifications } from './notifications.tsx'
import { ScreenOverApp } from './screen-over-app.tsx'
import { StatusBar } from './status-bar.tsx'
import { usePhoneScreens } from './use-phone-screens.ts'

/** The phone with the app on its screen, and beside it what hands can do with a phone. */
export function HostPage({ state }: { state: SharedState }) {
  // React compares the snapshots by identity, so a change is drawn only if it puts a new object
  // into state.current. The listen function is passed on its own and has to work without its
  // object.
  const phone = useSyncExternalStore(state.listen, () => state.current)
  const { screen, surroundings, closeScreen, closeAll } = usePhoneScreens(state)
  const [isStarting, setStarting] = useState(true)
  const frame = useRef<HTMLIFrameElement>(null)

  // The surroundings stay the same object as long as the state does, so this doesn't run again at
  // each drawing. What answerApp returns goes to React as the clean-up.
  useEffect(() => answerApp(surroundings), [surroundings])

  useEffect(() => {
    // Other messages reach this window too. They are passed over, and one whose data is null
    // doesn't throw.
    const hearApp = ({ data }: MessageEvent) => data?.hostAppEvent === 'finishSplash' && setStarting(false)
    window.addEventListener('message', hearApp)
    return () => window.removeEventListener('message', hearApp)
  }, [])

  // A screen in front takes the key first; the app's history moves only when there is none. An
  // address or a named page expects no answer, so closing it is enough. A permission, a guide or a
  // hardware test has a promise behind it, which closing alone would leave pending.
  const goBack = () => {
    if (!screen) return leavePage(frame.current)
    // What waits for an answer stays.
    if ('address' in screen || 'screenName' in screen) closeScreen()
  }
  const restart = () => {
    // The splash covers the app while its page is replaced, and stays until the new page sends
    // finishSplash.
    setStarting(true)
    // These screens go without an answer, because the page that waited for one is about to be
    // loaded anew.
    closeAll()
    // Only the inner page loads again. The phone's state lives out here, so the app starts on the
    // phone as it is set now.
    frame.current?.contentWindow?.location.reload()
  }
  return (
    <main className="host">
      <section
        className={`phone ${phone.vibrating ? 'vibrating' : ''} ${phone.appIsFullScreen ? 'full-screen' : ''}`}
        aria-label={phone.friendlyName}
      >
        {phone.physicalKeys.map(key => (
          <i key={key} className={`side-key ${key} ${phone.pressedKey === key ? 'pressed' : ''}`} />
        ))}
        {phone.litFlashes.map(position => (
          <i key={position} className={`flash ${CameraPosition[position]}`} />
        ))}
        {phone.sounding && <i className={`sound ${phone.sounding}`} role="img" aria-label="Beep" />}
        <div className="glass">
          <StatusBar phone={phone} />
          <div className="screen">
            <iframe
              className="app"
              ref={frame}
              src="./app/"
              name="app"
              title="Quillor"
              allow="camera; microphone; geolocation; fullscreen"
            />
            <Notifications phone={phone} state={state} />
            {isStarting && <iframe className="app splash" src="./app/splash.html" title="Starting" />}
            {screen && <ScreenOverApp screen={screen} state={state} close={closeScreen} />}
          </div>
          {phone.operatingSystem === 'android' && (
            <nav className="touch-keys">
              <button
                type="button"
                className="key icon"
                aria-label="Back"
                // What has the focus in the app keeps it.
                onMouseDown={press => press.preventDefault()}
                onClick={goBack}
              >
                arrow_back_ios_new
              </button>
            </nav>
          )}
        </div>
      </section>
      <aside className="beside">
        <header className="introduction">
          <h1 className="title">Quillor on a simulated phone</h1>
          <p className="quiet">
            Use the app as on a phone in your hand. Change the phone here, and the app hears of it at once.
          </p>
          {phone.configuration === 'packaged' && (
            <p className="quiet">Choose “Every journey” below, and the app's menu lists all that it can do.</p>
          )}
          <div className="buttons">
            <button type="button" className="button" onClick={restart}>
              Restart the app
            </button>
            <a className="button" href={secondPhone(phone)} target="_blank" rel="noreferrer">
              Take a second phone
            </a>
            <a className="button" href="./expert/" target="_blank" rel="noreferrer">
              Help as an expert
            </a>
            <a className="button" href="./store/" target="_blank" rel="noreferrer">
              Work in a store
            </a>
            {/* It is the mail of this phone's customer, whom a tab learns from the one that opened it. */}
            <button type="button" className="button" onClick={() => window.open('./mail/')}>
              Read the mail
            </button>
            {phone.appIsFullScreen && (
              <button type="button" className="button" onClick={() => state.change({ appIsFullScreen: false })}>
                Leave full screen
              </button>
            )}
          </div>
        </header>
        <Controls state={state} />
      </aside>
    </main>
  )
}

/** The phone's back key leaves the last page that the app put into its history. */
function leavePage(frame: HTMLIFrameElement | null): void {
  // The navigation member is typed as optional because a browser may lack it. Then canGoBack is
  // undefined, which is not false, and the page goes back all the same.
  const page = frame?.contentWindow as (Window & { navigation?: { canGoBack: boolean } }) | null | undefined
  // Without this the browser would leave the simulator once the app has nothing left.
  if (page?.navigation?.canGoBack !== false) page?.history.back()
}
