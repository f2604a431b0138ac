/*
 * Loads the document of the store locator, asks for the permissions that it names, then shows the
 * map and serves its events until the page ends or the map fails. Tags from the document and from
 * the caller form one filter for the map. Selections go to the reporter, directions to a device,
 * and text message requests to a sender that is created only when the document wants it. Changes
 * to the bars are taken back through the flow's signal.
 */
import type { SelectedStore } from '#contracts/stores'
import { apiRoot } from '#device'
import { SessionType, whenAborted } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  askForPermissions,
  createFlowLogger,
  createOverlay,
  createPreloaderHelper,
  defineReporter,
  isAtHand,
  loadDomainConfiguration,
  onPress,
  openAddress,
  record,
  Slot,
  unlessBack,
} from '../../toolkit/index.ts'
import { createStoreLocatorReportSender } from './report-sender.ts'
import { storeLocatorDocument } from './store-locator-document.ts'

export interface StoreLocatorInput {
  /** Contexts for the records. "RepairReturn" names the repair that a store is looked for. */
  loggingContext?: Record<string, string> | undefined
  /** Only stores with these tags, too, are shown. */
  tagSet?: Record<string, string | string[]> | undefined
}

const log = createFlowLogger(storeLocatorDocument.name)

const createStoreLocatorReporter = defineReporter(undefined, {
  logStoreLocatorStart: record('store_locator_start', (tags: string[]) => ({ tags })),
  logLocationSelected: record('store_locator_destination_selected', (store: SelectedStore) => store),
})

/** Shows where the carrier's stores are, and leads there. */
export const storeLocatorFlow: JourneyFlow<StoreLocatorInput, object> = async toolkit => {
  const { action, event, input, on, signal, view, views } = toolkit
  const { device, loggingContext = {}, logger, tagSet = {} } = input
  const preloader = createPreloaderHelper(toolkit)
  preloader.show()
  log.flowStart()
  const reporter = createStoreLocatorReporter(logger, signal)
  // A logger that the caller hands in is used as it is. The contexts are added only without one.
  if (!logger) for (const [name, value] of Object.entries(loggingContext)) reporter.addContext(name, value)
  const document = await unlessBack(toolkit, loadDomainConfiguration(storeLocatorDocument))
  if (!document) return {}

  const { hideBottomNavigation, reportOptions, requiredPermissions, showBackButton, token } = document
  if (hideBottomNavigation) {
    event('toggleBottomNavigationBar', { show: false })
    // Tied to the signal and not to the end of the function, because an error from the map skips
    // the last lines.
    whenAborted(signal, () => event('toggleBottomNavigationBar', { show: true }))
  }
  // The caller's context comes before that of the logger. With neither, the sender gets an empty
  // contextId.
  const repairId = loggingContext[SessionType.RepairReturn] ?? reporter.logger.getContext(SessionType.RepairReturn)
  const sender = document.shouldQueryTimeline
    ? createStoreLocatorReportSender({ toolkit, logger: reporter.logger, contextId: String(repairId ?? '') })
    : undefined
  if (device && requiredPermissions.length > 0) {
    const { logger } = reporter
    const flowId = storeLocatorDocument.name
    await askForPermissions(toolkit, { device, logger, flowId, permissionsListForRequest: requiredPermissions })
  }

  // The keys of the caller's tagSet are dropped and lists are flattened: { a: 'x', b: ['y', 'z'] }
  // adds x, y and z after the document's tags.
  const tags = [...document.tagSet, ...Object.values(tagSet).flat()]
  reporter.logStoreLocatorStart(tags)
  if (showBackButton) {
    event('toggleAppBarBackButton', { show: true })
    whenAborted(signal, () => event('toggleAppBarBackButton', { show: false }))
  }
  const overlay = createOverlay()
  const map = view(Slot.Page, views.StoreLocator, { token, tagSet: tags.join(',') })
  // Removed only after the map's view is created, so that there is no gap between the two.
  preloader.remove()
  map.on('storeDirections', ({ url }) => {
    // A store's computer may have a phone on its cable on which the app doesn't run.
    const opener = device && isAtHand(device) ? device : apiRoot.api.deviceManager.defaultDevice
    openAddress(opener, url)
  })
  map.on('storeSelected', store => void reporter.logLocationSelected(store))
  map.on(
    'sendSmsLocationData',
    onPress(toolkit, async store => {
      const { actionsOnEvent } = reportOptions
      if (sender && actionsOnEvent.length > 0) await overlay.run(() => sender.sendReport(actionsOnEvent, store))
    }),
  )
  // This promise can only reject. In the race below it turns the map's event into an error of the
  // flow.
  const failed = new Promise<never>((_, reject) => {
    map.on('mapFailed', () => reject(new Error('The map of stores could not be loaded')))
  })
  // Back does nothing while the overlay is open. Otherwise it completes the map without a value,
  // which settles the race and lets the flow end normally.
  on('back', () => overlay.isOpen || map.done(undefined))
  await action(Promise.race([map, failed]))
  log.flowEnd()
  return {}
}
