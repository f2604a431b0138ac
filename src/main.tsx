import type { ReactNode } from 'react'
import { createRoot } from 'react-dom/client'
import '#cloud/device-kit'
import { viewInterfaces } from '#contracts'
import { apiRoot } from '#device'
import { CancellationError, LocalTransport, Tidewell } from '#engine'
import { type AutoLaunchFlow, mobileDockyraFlow, storeHomeFlow, testPage, viewCode } from '#flows'
import {
  endStart,
  initializeNativeClientSets,
  lacksServices,
  type NativeConfiguration,
  transportErrorEmitter,
  wasConnected,
} from '#native'
import { DocumentError, newVersion, sleep } from '#shared'
import { fetchView, ownWords, pageDrawn, Wrapper } from '#views'
import { type CodePiece, fetchAhead } from './fetch-ahead.ts'
import { tellHostApp } from './host-app.ts'
import { isOpenedAgain, isRenewed, LostConnection, NewVersion, StartPage } from './start-page.tsx'

declare global {
  interface Window {
    /** Set by the page's configuration script, where that could be loaded. */
    nativeConfiguration: NativeConfiguration
    /** Set by the host app to open the app for one journey. */
    autoLaunchFlow?: AutoLaunchFlow
    slowStart: number
  }
}

const page = createRoot(document.getElementById('main') as HTMLElement, { onUncaughtError: giveUp })
const transport = new LocalTransport()
const engine = new Tidewell({
  transport,
  views: viewInterfaces,
  onExternalEvent(event, data) {
    if (event === 'finishSplash') void finishSplash()
    else tellHostApp(event, data)
  },
})

addEventListener('unhandledrejection', event => {
  // A wait for a cancelled flow fails with this error. Where nobody hears of it, nothing is wrong.
  if (event.reason instanceof CancellationError) event.preventDefault()
  else newVersion.offer()
})

let isCodeMissing = false
addEventListener('vite:preloadError', () => {
  isCodeMissing = true
})
newVersion.offer = async () => {
  if (!isCodeMissing || !(await isRenewed().catch(() => false))) return
  showApp(<NewVersion words={ownWords(transport)} warning={newVersion.warning()} onClose={() => showApp()} />)
}

viewCode.fetch = name => void fetchView(transport, name).catch(console.warn)
testPage.offer = offerTests

// They load while the phone is asked, so that the first screen has its words and icons at once.
for (const font of ['KINTAVODrevantSans', 'Named Icons']) document.fonts.load(`1em '${font}'`).catch(console.warn)

clearTimeout(window.slowStart)
document.getElementById('spinner')?.remove()
showApp()

const { nativeConfiguration } = window
/** Only the computer of a store knows what is plugged into it. */
const isStoreComputer = 'pdm' in (nativeConfiguration?.default ?? {})
const machine = isStoreComputer ? 'computer' : 'phone'

/** How long a journey may keep the splash page over its first page, in milliseconds. */
const longestSplash = 1000
let isSplashOver = false
void pageDrawn(transport).then(async () => {
  endStart()
  await sleep(longestSplash)
  if (!isSplashOver) void finishSplash()
})

let hasEnded = false
transportErrorEmitter
  .error(() => {
    if (hasEnded || !lacksServices()) return
    if (wasConnected) {
      const { keepsTrying, lostComputer, lostPhone } = ownWords(transport)
      return showApp(<LostConnection title={isStoreComputer ? lostComputer : lostPhone} message={keepsTrying} />)
    }
    const message = `The app could not connect to the services of this ${machine}. Close it and open it again, or restart your ${machine}.`
    page.render(<StartPage title={`We can't reach your ${machine}`} message={message} action="Try again" />)
  })
  .recovered(() => hasEnded || showApp())

if (nativeConfiguration?.default) startApp(nativeConfiguration)
else giveUp(new DocumentError('native-configuration.js', 'default', 'it is missing'))

function startApp(configuration: NativeConfiguration): void {
  initializeNativeClientSets(configuration)
  engine
    .start(isStoreComputer ? storeHomeFlow : mobileDockyraFlow, {
      autoLaunchFlow: isOpenedAgain() ? undefined : window.autoLaunchFlow,
    })
    .then(result => {
      tellHostApp('appClosed', result)
      const { appClosed, openAgain } = ownWords(transport)
      endWith(<StartPage title={appClosed} action={openAgain} />)
    }, giveUp)
}

/** Draws the app, with something over it or nothing. */
function showApp(notice?: ReactNode): void {
  page.render(
    <>
      <Wrapper transport={transport} openLink={openInBrowser} />
      {notice}
    </>,
  )
}

/** Draws what stays when the app is over. */
function endWith(last: ReactNode): void {
  hasEnded = true
  page.render(last)
}

/** Has the splash page give way to the first page, not to one that is still to come. */
async function finishSplash(): Promise<void> {
  isSplashOver = true
  await pageDrawn(transport)
  void fetchAhead(transport, offerTests)
  tellHostApp('finishSplash')
}

let testLibrary: Promise<CodePiece[]> | undefined

/**
 * Lets the phone run tests on this page from now on, and answers what fetches their code. On a store's computer, they run on the
 * phones that are plugged in.
 */
async function offerTests(): Promise<CodePiece[]> {
  if (isStoreComputer) return []
  // Some tests have what they find out judged by the cloud.
  testLibrary ??= Promise.all([import('#test-library'), import('#cloud')]).then(([{ hostTestLibrary, testPieces }]) => {
    hostTestLibrary(() => ownWords(transport))
    return testPieces
  })
  return testLibrary.catch(error => {
    console.warn(error)
    testLibrary = undefined
    return []
  })
}

function openInBrowser(url: string): void {
  apiRoot.api.host.openBrowser({ url }).promise().catch(console.warn)
}

/** Without a page of its own the app has nothing left to show: the customer reads why, and can start again. */
function giveUp(error: unknown): void {
  console.error(error)
  const detail = error instanceof DocumentError ? error.message : undefined
  const first = detail ? 'Try again.' : 'Check your connection and try again.'
  const message = `${first} If that does not help, restart your ${machine}.`
  endWith(<StartPage title="Quillor can't start" message={message} detail={detail} action="Try again" />)
}
