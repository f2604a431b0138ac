import type { Sent } from '#contracts'
import type { MobileDockyraView } from '#contracts/home'
import type {
  ConnectionType,
  DeviceAction,
  DeviceAlert,
  StoreDevice,
  StoreFeature,
  StoreTabRecord,
} from '#contracts/stores'
import type { Device } from '#device'
import { isSamePhone } from '#device/identity'
import type { ViewProxy } from '#engine'
import { type Deferred, DeviceQueryField, JourneyStatus, PairingDisplay } from '#shared'
import { type HomeChange, type HomeChangeData, type HomeInput, homeChanges } from '../../home/shell/shell-events.ts'
import type { FlowResultsProvider, RunningJourney, ShellEvents } from '../../journey.ts'
import { type ConnectionMethod, createConnectionMethodsInput } from '../connection/connection-methods.ts'
import type { RetailFeature, RetailTab } from '../retail-document.ts'
import { RetailDockyraReporter, sharedRetailReporter } from '../retail-reporter.ts'
import { cardOf, nameOf } from './device-card.ts'
import type { PhonePlace, SecondPhone } from './second-phone.ts'
import type { StoreHome } from './store-home.ts'

/** A journey that runs in a tab. */
export interface StoreRun {
  feature: RetailFeature
  flow: RunningJourney
  /** The phone has been made ready: what runs now is the journey itself. */
  hasPhone: boolean
  /** A page is open that Back closes, though there is no phone yet. */
  handlesBack?: boolean
  device?: Device | undefined
  /** The other one, where it works between two. */
  second?: Device | undefined
  /** Until it ends, no other phone takes the place of one that it works on. Tools that look elsewhere leave room. */
  keepsPlaces: boolean
  /** What this journey and those before it have found out about that phone. */
  results?: FlowResultsProvider
  /** The journey needs its phone no more, or looks after that by itself. */
  goesOnWithout: boolean
  /** Which phones are for the journey besides the one that it works on. */
  takesOtherPhones?: ShellEvents['takesOtherPhones']
  /** Ending it now would leave the phone useless. It has a way out of its own. */
  mustGoOn?: boolean
  /** The clerk only reads how it went. */
  hasEnded?: boolean
  /** Settles once all that belongs to it is over, and another can start. */
  ended: Promise<void>
}

/** A phone that was taken from its journey. */
export interface Loss {
  device: Device
  /** Takes back what the clerk is being asked about it. */
  question: AbortController
  /** Another one stands in its place, about which the clerk is being asked. */
  hasSuccessor?: boolean
  /** Settles once that is decided, or the phone is back. */
  over: Deferred<void>
}

export const endJourneyAction = 'endJourney'

/** One tab of a store's home screen: a box with its phone, and the journey on it. */
export class StoreTab {
  readonly id: string
  readonly reporter = new RetailDockyraReporter(sharedRetailReporter)
  readonly methods: ConnectionMethod[]
  boxConnected = false
  device: Device | undefined
  connectionType: ConnectionType | null = null
  readonly second: SecondPhone | undefined
  /** On the tab's cables, without a place. */
  readonly waiting = new Set<Device>()
  run: StoreRun | undefined
  /** What journeys have found out about a phone. */
  private results: { device: Device; provider: FlowResultsProvider } | undefined
  /** How the journey says that it stands. */
  journeyStatus = JourneyStatus.Idle
  /** Set while the clerk is asked about a phone that is gone. */
  loss: Loss | undefined
  hidesJourneys = false
  panelToggle: string | undefined
  /** The phone's facts are on their way. */
  isReading = false
  /** The code of a phone was entered, and is being tried. */
  entersCode = false
  /** Reaches the phone that shows this code. */
  enterCode: (code: string) => void = () => {}
  /** Takes in what is on the tab's cables, as far as there is room. */
  receiveWaiting: () => void = () => {}
  /** The screen around the journey's pages, as it is drawn. */
  private readonly frameInput: HomeInput
  readonly frame: ViewProxy<MobileDockyraView>

  constructor(
    readonly home: StoreHome,
    readonly config: RetailTab,
  ) {
    const { view, views, tx } = home.toolkit
    this.id = config.kitId
    this.second = config.phones && { ...config.phones[1] }
    this.methods = createConnectionMethodsInput(home.document, this.id, tx)
    this.frameInput = {
      strings: { title: '' },
      deviceInfo: { make: '', model: '' },
      showAppBar: true,
      showBackNavigationButton: true,
      hideDeviceInfo: true,
    }
    // The view's first place is for what concerns all tabs.
    this.frame = view(home.tabs.length + 1, views.MobileDockyra, this.frameInput, home.view)
  }

  /** What is known of the phone from its last journeys. Results that may be those of another one are forgotten. */
  async resultsOf(device: Device | undefined): Promise<FlowResultsProvider> {
    const { results } = this
    const areOfIt = results && device && (await isSamePhone(results.device, device))
    const provider = areOfIt ? results.provider : { main: undefined }
    this.results = device && { device, provider }
    return provider
  }

  /** Asks the clerk nothing more about a phone that is gone. */
  forgetLoss(): void {
    const { loss } = this
    this.loss = undefined
    loss?.question.abort()
    loss?.over.resolve()
  }

  placeOf({ portLabel }: Device): PhonePlace {
    return this.second?.port === portLabel ? this.second : this
  }

  /** The phone that the running journey works on in this place, which is there or has left. */
  phoneOfJourney(place: PhonePlace): Device | undefined {
    const { run } = this
    if (!run?.hasPhone || !run.keepsPlaces) return undefined
    return place === this ? run.device : run.second
  }

  /** The phone for which this place is kept from others, which is there or has left. */
  ownerOf(place: PhonePlace): Device | undefined {
    return this.loss || this.run?.takesOtherPhones === true ? undefined : this.phoneOfJourney(place)
  }

  get status(): JourneyStatus {
    return this.loss ? JourneyStatus.ActionRequired : this.journeyStatus
  }

  get isInJourney(): boolean {
    return this.run !== undefined
  }

  get name(): string {
    return String(this.home.toolkit.tx(this.config.tabName ?? ''))
  }

  /** The phones that are there now. */
  private get phoneNames(): string {
    return [this, this.second].flatMap(place => nameOf(place?.device) || []).join(' · ')
  }

  /** Draws the journey's frame with these changes. */
  restyle<Event extends keyof HomeChangeData>(event: Event, data: HomeChangeData[Event]): void {
    const change: HomeChange<HomeChangeData[Event]> = homeChanges[event]
    const appTitle = this.home.toolkit.tx(this.run?.feature.title ?? '')
    const document = { appBarSettings: { alwaysShowBackButton: true }, landingPageSettings: { hideDeviceInfo: true } }
    const changes = change(data, { document, shown: this.frameInput, appTitle })
    // Its steps stand above the frame.
    if (changes) this.frame.updateIfShown(changes)
    if (changes && ('steps' in changes || 'stepIndex' in changes)) this.home.show()
  }

  record(): Sent<StoreTabRecord> {
    const { home, second, run, config } = this
    const { useRowsGridJourneys } = home.document
    return {
      id: this.id,
      dockyra: {
        mainDevice: {
          ...this.phoneRecord(this, this.connectionType, config.phones?.[0].role),
          deviceActions: run && !run.mustGoOn && !run.flow.signal.aborted ? this.runningActions() : undefined,
          deviceAlerts: [...this.missingPhoneAlerts(), ...this.missingSystemAlerts()],
        },
        secondaryDevice: second && this.phoneRecord(second, second.device ? 'usb' : null, second.role),
        features: this.features.map(feature => this.tile(feature)),
        useRowsGridJourneys,
        toggleDevicePanel: this.panelToggle,
        steps: this.frameInput.steps,
        stepIndex: this.frameInput.stepIndex,
      },
      tabView: {
        tabName: this.name,
        phoneNames: this.phoneNames,
        showLoader: this.isReading,
        journeyStatus: this.status,
        hideJourneysView: this.hidesJourneys,
        hidesPage: this.loss?.hasSuccessor,
      },
    }
  }

  private get features(): RetailFeature[] {
    return this.home.document.features.filter(({ tabs }) => (tabs ? tabs.includes(this.id) : !this.second))
  }

  private phoneRecord(place: PhonePlace, connectionType: ConnectionType | null, role = ''): Sent<StoreDevice> {
    const { tx } = this.home.toolkit
    const { device } = place
    const card = cardOf(device)
    // Nobody else could get in by a code.
    const isKept = !device && this.ownerOf(place)?.isDefaultDevice() === false
    const isByCable = isKept || !this.home.isOnline
    return {
      detected: device !== undefined,
      connectionType,
      role: tx(role),
      title: this.titleOf(place, connectionType),
      imageUrl: card?.imageUrl,
      info: card?.info ?? [],
      connectionMethods: this.methods.filter(({ type }) => !isByCable || type === PairingDisplay.USB),
    }
  }

  /** Names the phone, also one that has left its journey, and says what is in its way. */
  private titleOf(place: PhonePlace, connectionType: ConnectionType | null): Sent<StoreDevice>['title'] {
    const { tx } = this.home.toolkit
    const { device } = place
    const { SerialNumber, IMEI } = DeviceQueryField
    const left = !device && nameOf(this.phoneOfJourney(place), SerialNumber, IMEI)
    const title = left
      ? tx('store_device_left', { device: left })
      : nameOf(device) || tx(device ? 'store_device_unknown' : this.emptyTitle())
    // Beside one on a cable there is no other way than to take that off.
    const isWaiting = connectionType !== 'usb' && [...this.waiting].some(each => this.placeOf(each) === place)
    let note: string | undefined
    if (isWaiting) note = connectionType ? 'store_phone_waits_beside' : 'store_phone_waits'
    else if (left && !this.boxConnected) note = 'store_no_box'
    return note ? `${title}. ${tx(note)}` : title
  }

  /** Journeys between two phones wait for both. */
  private missingPhoneAlerts(): Sent<DeviceAlert>[] {
    if (!this.second || (this.device && this.second.device)) return []
    const caption = this.home.toolkit.tx('store_needs_both_phones')
    return this.features.map(({ id }) => {
      return { id: `phones-${id}`, type: 'journey', caption, typeData: { journeyId: id, journeyDisable: true } }
    })
  }

  /** Leads to the installation, which may have been cut off. */
  private missingSystemAlerts(): Sent<DeviceAlert>[] {
    if (!cardOf(this.device)?.waitsForSystem) return []
    const caption = this.home.toolkit.tx('store_needs_system')
    const installations = this.features.filter(({ handlerData }) => handlerData?.flow === 'flash')
    return installations.map(({ id }) => {
      return { id: `system-${id}`, type: 'journey', caption, typeData: { journeyId: id } }
    })
  }

  private emptyTitle(): string {
    return this.boxConnected ? 'store_no_device' : 'store_no_box'
  }

  private runningActions(): Sent<DeviceAction>[] {
    return [{ id: endJourneyAction, icon: 'stop_circle', caption: this.home.toolkit.tx('store_end_journey') }]
  }

  private tile({ handlerData: _, title = '', description, tag, optional, explanation, ...feature }: RetailFeature) {
    const { tx } = this.home.toolkit
    return {
      ...feature,
      type: feature.type ?? 'journey',
      title: tx(title),
      description: description && tx(description),
      tag: tag && tx(tag),
      optional: optional && tx(optional),
      explanation: explanation?.map(({ title = '', description = '', ...slide }) => ({
        ...slide,
        title: tx(title),
        description: tx(description),
      })),
    } as Sent<StoreFeature>
  }
}
