import type { DevicePanelAction, DevicePanelState, DevicePanelStatus } from '#shared'
import type { AccessibilityOptions, IconDescriptor } from '../common/icon.ts'

/** The home screen. The views of running journeys are drawn inside it. Each flavour reads the members that it shows. */
export interface MobileDockyraView {
  input: MobileDockyraInput
  result: { closeClicked?: boolean } | undefined
  events: {
    back: void
    homeClicked: void
    closeApp: void
    journeySelected: { journeyId: string }
    /** A menu link that names no journey. */
    linkSelected: { id: string; actionData?: unknown }
    footerSelection: { id: string }
    overflowMenuState: { open: boolean }
    /** `actionId` names the journey that an alert's button starts. */
    deviceHubAction: { action: DevicePanelAction; actionId?: string }
    managePushNotifications: { value: boolean; linkId: string }
    showSearch: true
    /** The customer is back in the app: the phone may have changed meanwhile. */
    refresh: void
  }
}

export interface MobileDockyraInput {
  strings: { title: string; progressBarCompletedCaption?: string }
  deviceInfo: HomeDeviceInfo
  /** The phone's status, under its name. The home flow adds it once it is known. */
  devicePanelOptions?: DevicePanelOptions | undefined
  /** Opens or closes the status panel whenever it changes. */
  expandDeviceInfoPanelAccordion?: boolean
  hideDeviceInfo?: boolean

  showAppBar?: boolean
  hideToolbar?: boolean
  logo?: IconDescriptor | undefined
  addClickableTitle?: boolean
  /** Lower-case titles that give the app bar its second look. */
  appBarTitlesForStyleOverrides?: string[]
  showBackNavigationButton?: boolean
  backNavigationButtonIcon?: IconDescriptor | undefined
  whiteBackNavigationButton?: boolean
  homeButton?: { show?: boolean | undefined; icon?: IconDescriptor | undefined }
  closeButton?: { show: boolean; button: { id: string; icon?: IconDescriptor } }
  showSearchOption?: boolean
  searchIcon?: IconDescriptor | undefined

  journeys?: HomeJourneyTab[]
  selectedJourney?: string
  hideJourneyNavigation?: boolean
  showBottomNav?: boolean

  progress?: { percentCompleted: number; completedCaption: string } | undefined
  steps?: HomeStep[] | undefined
  stepIndex?: number | undefined

  overflowMenu?: OverflowMenu | undefined
  overrideMenuZIndex?: boolean
  isNotificationsEnabled?: boolean
  disableNotificationToggleOff?: boolean

  showFooter?: boolean
  footer?: HomeFooter | undefined
}

/** The phone as the home screen names it: by its nickname, else by its model. */
export interface HomeDeviceInfo {
  make: string
  model: string
  nickname?: string
  capacity?: string | number
  capacityUnit?: string
  [fact: string]: unknown
}

export interface DevicePanelOptions {
  /** Opens the panel by itself; without it the panel starts closed. */
  state?: DevicePanelState | undefined
  sections: DevicePanelSection[]
  /** Offered while a visible section is in error. */
  actions?: DevicePanelJourney[]
  accessibility?: AccessibilityOptions | undefined
}

export interface DevicePanelSection {
  title: string
  /** Missing while the answer is on its way. */
  caption?: string | undefined
  /** What the caption may turn out to be: until it is there, the section keeps room for each. */
  possibleCaptions?: string[] | undefined
  status: DevicePanelStatus
  visible: boolean
  order?: number
  type?: string
}

export interface DevicePanelJourney {
  id: string
  caption: string
  journeyId: string
  /** The button's colour, by the kit's name. */
  level?: string
}

export interface HomeJourneyTab {
  id: string
  caption: string
  icon?: string
  iconType?: IconDescriptor['iconType']
  secondary?: boolean
}

export interface HomeStep {
  id: string
  caption?: string
  description?: string
  hidden?: boolean
}

export interface HomeFooter {
  title?: string
  links?: { id: string; caption: string }[]
  details?: { id: string; caption: string; value: string }[]
  accessibilityOptions?: AccessibilityOptions | undefined
  /** Names this installation to the care team; a press copies it. */
  frameworkId?: { caption: string; copyIcon?: IconDescriptor | undefined; frameworkId: string } | undefined
}

export interface OverflowMenu {
  show?: boolean
  links: OverflowMenuLink[]
  menuIcon?: IconDescriptor | undefined
  closeButtonIcon?: IconDescriptor | undefined
  position?: 'left' | 'right'
  fullScreen?: boolean
  topCaption?: string
  bottomCaption?: string
  openInNewWindowIcon?: IconDescriptor | undefined
  hideTitleOnMenuOpen?: boolean
  /** Puts the footer below the links of the open menu. */
  showFooterMenu?: boolean
  hideMenuOnBackNavigationShown?: boolean
  closeButtonSettings?: { accessibility?: AccessibilityOptions | undefined }
}

export interface OverflowMenuLink {
  id: string
  caption: string
  icon?: IconDescriptor | undefined
  journeyId?: string
  /** What the flow does on a press; the view only passes it on. */
  actionData?: unknown
  /** Links of one category form a group. */
  categoryId?: string
  /** The entry is the switch for push notifications. */
  hasToggle?: boolean
  accessibilityOptions?: AccessibilityOptions | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    MobileDockyra: MobileDockyraView
  }
}
