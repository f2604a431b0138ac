import type { JourneyStatus, PairingDisplay, ViewAlertType } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { HomeStep } from '../home/mobile-dockyra.ts'
import type { OnboardingSlide } from '../home/stepped-on-boarding.ts'
import type { TextInput } from '../prompts/text-input-prompt.ts'

/**
 * The home screen of a store's computer: a tab for each phone that a clerk works on. Of the views inside it, the first is drawn
 * over every tab, and each of the others in the tab of its place.
 */
export interface RetailDockyraView {
  input: RetailDockyraInput
  result: undefined
  events: {
    launchFeature: OfTab & { featureId: string }
    menuItemSelected: OfTab & { featureId: string }
    changeColorPalette: { paletteId: string }
    changeLanguage: { languageId: string }
    logoutSelected: object
    close: OfTab
    tabSelected: OfTab
    deviceActionSelected: OfTab & { id: string; activeRole: DeviceRole }
    deviceAlertOpen: OfTab & { id: string }
    deviceAlertClose: OfTab & { id: string }
    dismissViewAlert: ViewAlert
    disconnectDevice: OfTab
    usbConnectionHelp: OfTab
    connectionMethodEnterCode: OfTab & {
      id: string
      activeRole: DeviceRole
      connectButtonSelected: string
      enteredCode: string
    }
    journeyExplanation: OfTab & { journeyId: string; closed?: true; closeClicked?: boolean; action?: 'continue' }
    remoteConnectAction: OfTab
    remoteDisconnectAction: null
  }
}

interface OfTab {
  tabId: string
}

/** The phone that a tab is for, or the second one of a journey with two. */
export type DeviceRole = 0 | 1

export interface RetailDockyraInput {
  tabs: StoreTabRecord[]
  /** Whoever opens the view answers "tabSelected" with it. */
  focusedTabId?: string | undefined
  currentlyRunningFlowTabs?: string[] | undefined
  expandDevicePanel?: boolean
  lockDevicePanel?: boolean
  strings: {
    main_title?: string
    logout_button_caption?: string
    journey_explanation_continue_button_caption?: string
    usb_connection_help_caption?: string
    disconnect_caption?: string
    qr_connection_caption?: string
    code_connection_caption?: string
    usb_connection_caption?: string
  }
  icons?: Record<string, IconDescriptor> | undefined
  menuItems?: { id: string; title: string; icon?: IconDescriptor | undefined }[]
  colorPalettes?: ColorPalette[]
  /** Taken while something is printed. */
  colorPalletteIdForPrinting?: string | undefined
  languages?: { id: string; label: string; current: boolean }[]
  logoutButton?: boolean
  /** The buttons of a window without a frame. */
  windowControls?: Partial<Record<WindowControl, boolean>> | undefined
  networkIndication?: { state: string; icon: IconDescriptor } | undefined
  logoUrl?: string | undefined
  poweredByLogo?: IconDescriptor | undefined
  packageVersionNumber?: string | undefined
  // Markup.
  remoteHostId?: string | undefined
  footer?: string | undefined
  viewAlerts?: ViewAlert[] | undefined
  progressBarStep?: { current: number; total: number } | undefined
  /** Stands in every field for a code until something is typed there. */
  autolaunchRemoteConnectCode?: string | undefined
  /** The store has a touch screen and no keys. */
  enableVirtualKeyboard?: boolean
}

export type WindowControl = 'minimize' | 'maximize' | 'close'

export interface ColorPalette {
  id: string
  label: string
  thumbnailColor: string
  current: boolean
}

export interface StoreTabRecord {
  id: string
  dockyra: {
    mainDevice: StoreDevice
    secondaryDevice?: StoreDevice | undefined
    features: StoreFeature[]
    /** Journeys stand in rows of three. */
    useRowsGridJourneys?: boolean | undefined
    hideDevicePanel?: boolean | undefined
    /** "expand" keeps the panel open, any other text keeps it closed. */
    toggleDevicePanel?: string | undefined
    steps?: HomeStep[] | undefined
    stepIndex?: number | undefined
    remoteHost?: { remoteConnectionNotification?: RemoteNotice | undefined } | undefined
  }
  tabView?: {
    tabName?: string | undefined
    /** Follows the tab's own name, as far as there is room. */
    phoneNames?: string | undefined
    repId?: string | undefined
    showLoader?: boolean | undefined
    journeyStatus?: JourneyStatus | undefined
    hideJourneysView?: boolean | undefined
    /** The page behind a question is about another customer's phone. */
    hidesPage?: boolean | undefined
    explanationJourneyId?: string | undefined
    hideRemoteConnectionComponent?: boolean | undefined
  }
}

export interface RemoteNotice {
  title: string
  titleIcon?: IconDescriptor | undefined
  button: string
}

export interface StoreDevice {
  detected: boolean
  connectionType: ConnectionType | null
  role: string | null
  title: string
  connectionMethods: StoreConnectionMethod[]
  deviceActions?: DeviceAction[] | undefined
  deviceAlerts?: DeviceAlert[] | undefined
  info: { label: string; value: string; icon?: IconDescriptor | undefined }[]
  imageUrl?: string | undefined
}

export type ConnectionType = 'qr' | 'code' | 'usb'

export interface StoreConnectionMethod {
  id: string
  type: PairingDisplay
  caption: string
  image?: { id: string } | undefined
  code?: string | undefined
  timeoutDuration?: number | undefined
  codeResetCaption?: string | undefined
  input?: { input?: TextInput | undefined } | undefined
  connectButtonCaption?: string | undefined
}

export interface DeviceAction {
  id: string
  /** A "toggle" opens a note beside its button. */
  type?: string | undefined
  icon: IconDescriptor | string
  caption: string
  typeData?: { toggledTooltip?: StoreNote | undefined } | undefined
}

/** The body is markup. */
export interface StoreNote {
  title: string
  body: string
}

/** Something about the phone, or about what a journey can do with it. */
export interface DeviceAlert {
  id: string
  type: 'device' | 'journey'
  icon?: IconDescriptor | string | undefined
  caption: string
  typeData?: { tooltip?: StoreNote; journeyId?: string; journeyDisable?: boolean } | undefined
}

export interface StoreFeature {
  id: string
  type: string
  title: string
  description?: string | undefined
  /** A "normal" tile shows its description only on demand. */
  size?: string | undefined
  icon: IconDescriptor
  disabled?: boolean | undefined
  tag?: string | undefined
  optional?: string | undefined
  explanation?: OnboardingSlide[] | undefined
  promoted?: boolean | undefined
  /** Leads to another tab instead of starting anything. */
  tabSelector?: string | undefined
}

type Severity = 'error' | 'info' | 'success' | 'warning'

export interface ViewAlert {
  id: string
  type: ViewAlertType
  sourceTabId?: string | undefined
  severity: Severity
  variant?: 'standard' | 'outlined' | 'filled' | undefined
  color?: Severity | undefined
  icon?: IconDescriptor | undefined
  title?: string | undefined
  description?: string | undefined
  action?: ViewAlertAction | ViewAlertAction[] | undefined
}

export interface ViewAlertAction {
  id: string
  icon?: IconDescriptor | undefined
  caption?: string | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    RetailDockyra: RetailDockyraView
  }
}
