import '#cloud'
import type { Sent } from '#contracts'
import type { RetailDockyraInput } from '#contracts/stores'
import { apiRoot } from '#device'
import '#device/store'
import type { FlowProcedure } from '#engine'
import { DockyraExitCode, newVersion, packageVersion, whenAborted, within } from '#shared'
import type { HomeFlowResult } from '../../home/shell/home.ts'
import { getDeviceLanguage, hasTranslation, loadDomainConfiguration, loadTheme, readOr } from '../../toolkit/index.ts'
import { nameUnanswerable, type RetailDocument, retailDockyraDocument } from '../retail-document.ts'
import { sharedRetailReporter } from '../retail-reporter.ts'
import { answerClerk } from './answer-clerk.ts'
import { watchNetwork } from './network.ts'
import { watchPhones } from './phones.ts'
import { createScreenChoices } from './screen-choices.ts'
import { log, StoreHome } from './store-home.ts'
import { StoreTab } from './store-tab.ts'
import { tellOfUnfinishedWork } from './tab-status.ts'

/** The app on a store's computer: a tab for each box with a phone, and journeys in several tabs at once. */
export const retailDockyraFlow: FlowProcedure<unknown, HomeFlowResult> = async toolkit => {
  const { view, views } = toolkit
  const { write } = sharedRetailReporter
  log.flowStart()
  const loading = view(0, views.Preloader, {})
  const [theme, document, deviceLanguage, hostName] = await Promise.all([
    loadTheme(),
    loadDomainConfiguration(retailDockyraDocument),
    readOr('english', () => getDeviceLanguage(apiRoot.api.deviceManager.defaultDevice)),
    readOr('', () => apiRoot.api.host.getHostName().promise()),
  ])
  nameUnanswerable(document)
  const choices = createScreenChoices(toolkit, document, theme, deviceLanguage)
  loading.remove()

  const input = homeInput(document, toolkit.tx)
  const screen = view(0, views.RetailDockyra, { ...input, ...choices.describe() })
  choices.follow(screen)
  const home = new StoreHome(toolkit, document, screen)
  // What concerns all tabs has the first place inside the screen.
  view(0, views.ViewGroup, {}, screen)
  for (const config of document.tabs) home.tabs.push(new StoreTab(home, config))
  home.focusedTabId = home.tabs[0]?.id ?? ''
  home.show()
  // The names of tabs are plain texts, which don't follow it by themselves.
  screen.on('changeLanguage', () => home.show())
  toolkit.externalEvent('finishSplash', {})
  const idsOf = (type: string) =>
    document.features.filter(each => (each.type ?? 'journey') === type).map(({ id }) => id)
  const configured = { journeys: idsOf('journey'), actions: idsOf('action'), menu: document.menu.map(({ id }) => id) }
  write.launched(configured, String(hostName), sharedRetailReporter.storeId)

  void home.findOwnStore()
  void watchNetwork(home)
  await watchPhones(home)
  askBeforeClosing(home)
  newVersion.warning = () => {
    const endsOthers = home.tabs.some(({ id, isInJourney }) => isInJourney && id !== home.focusedTabId)
    return endsOthers ? String(toolkit.tx('store_new_version_ends')) : ''
  }
  const ending = await answerClerk(home)
  await endAll(home)
  write.closed()
  log.flowEnd(ending)
  return { exitCode: DockyraExitCode.Quit }
}

/** Whoever closes or reloads the page is asked first where that would end a journey, or even leave a phone useless. */
function askBeforeClosing(home: StoreHome): void {
  const ask = (event: Event) => {
    // Whoever opens the app again for its new version has read that it ends journeys.
    const isAgreed = !event.isTrusted || globalThis.history?.state?.isOpenedAgain
    const endsJourney = home.tabs.some(({ run }) => run && !run.hasEnded)
    if (tellOfUnfinishedWork(home.tabs) || (endsJourney && !isAgreed)) event.preventDefault()
  }
  globalThis.addEventListener?.('beforeunload', ask)
  whenAborted(home.toolkit.signal, () => globalThis.removeEventListener?.('beforeunload', ask))
}

/** How long phones may take to let go of the store's app before the screen closes without them. */
const patience = 5000

/** Ends what still runs in the tabs, so that nothing of the store stays on a phone. */
async function endAll({ tabs }: StoreHome): Promise<void> {
  const running = tabs.flatMap(({ run }) => run ?? [])
  for (const { flow } of running) flow.cancel()
  await within(patience, Promise.all(running.map(({ ended }) => ended)))
  for (const { device } of tabs) device?.disconnect()
}

/** What the screen says by itself. Some of it is only there where the store has words for it. */
const captionKeys = [
  'main_title',
  'logout_button_caption',
  'journey_explanation_continue_button_caption',
  'usb_connection_help_caption',
  'disconnect_caption',
  'qr_connection_caption',
  'code_connection_caption',
  'usb_connection_caption',
]

function homeInput(
  document: RetailDocument,
  tx: Parameters<typeof retailDockyraFlow>[0]['tx'],
): Sent<RetailDockyraInput> {
  const { icons, menu, footer } = document
  return {
    tabs: [],
    strings: Object.fromEntries(captionKeys.filter(key => hasTranslation(key, tx)).map(key => [key, tx(key)])),
    icons,
    menuItems: menu.map(({ id, title = '', icon }) => ({ id, title: tx(title), icon })),
    expandDevicePanel: document.expandDevicePanel ?? true,
    logoutButton: document.logoutButton,
    colorPalletteIdForPrinting: document.colorPalletteIdForPrinting,
    enableVirtualKeyboard: document.enableVirtualKeyboard,
    logoUrl: document.logoUrl,
    poweredByLogo: document.poweredByLogo,
    footer: footer && tx(footer),
    packageVersionNumber: packageVersion,
  }
}
