/*
 * Types what the home screen is given to draw, what it reports while it is open and what it ends
 * with. Only the title and the device's make and model must be given; tabs, footer and overflow
 * menu can each be left out. Choices are reported as plain string ids, so the compiler ties none
 * of them to an entry that was passed in.
 */
import type { AccessibilityOptions, IconDescriptor } from './icon.ts'

/** The home screen. The views of running journeys are drawn inside it. */
export interface MobileDockyraView {
  input: MobileDockyraInput
  /**
   * Undefined is a valid ending too, so check for a result before reading `closeClicked`.
   */
  result: { closeClicked?: boolean } | undefined
  events: {
    back: void
    homeClicked: void
    closeApp: void
    journeySelected: { journeyId: string }
    linkSelected: { id: string; actionData?: unknown }
    footerSelection: { id: string }
    overflowMenuState: { open: boolean }
    deviceHubAction: { action: string; actionId?: string }
    managePushNotifications: { value: boolean; linkId: string }
    showSearch: void
  }
}

export interface MobileDockyraInput {
  strings: { title: string; progressBarCompletedCaption?: string }
  /**
   * Facts beyond the three named ones are typed unknown and must be narrowed before use.
   */
  deviceInfo: { make: string; model: string; nickname?: string; [fact: string]: unknown }
  journeys?: HomeJourneyTab[]
  selectedJourney?: string
  showAppBar?: boolean
  showBackNavigationButton?: boolean
  backNavigationButtonIcon?: IconDescriptor | undefined
  whiteBackNavigationButton?: boolean
  hideDeviceInfo?: boolean
  hideJourneyNavigation?: boolean
  showFooter?: boolean
  footer?: HomeFooter | undefined
  overflowMenu?: OverflowMenu | undefined
}

export interface HomeJourneyTab {
  id: string
  caption: string
  icon?: string
  /**
   * Sits beside `icon`, which is a plain string here and not the whole descriptor that a menu link
   * takes.
   */
  iconType?: IconDescriptor['iconType']
}

export interface HomeFooter {
  title?: string
  links?: { id: string; caption: string }[]
  details?: { id: string; caption: string; value: string }[]
  accessibilityOptions?: AccessibilityOptions | undefined
  frameworkId?: { caption: string; copyIcon?: IconDescriptor | undefined; frameworkId: string } | undefined
}

export interface OverflowMenu {
  show?: boolean
  /**
   * Required once a menu is given, though the list may be empty.
   */
  links: OverflowMenuLink[]
  menuIcon?: IconDescriptor | undefined
  position?: 'left' | 'right'
  fullScreen?: boolean
  openInNewWindowIcon?: IconDescriptor | undefined
  showFooterMenu?: boolean
  hideMenuOnBackNavigationShown?: boolean
  closeButtonSettings?: { accessibility?: AccessibilityOptions | undefined }
}

export interface OverflowMenuLink {
  id: string
  caption: string
  icon?: IconDescriptor | undefined
  journeyId?: string
  actionData?: unknown
  accessibilityOptions?: AccessibilityOptions | undefined
}
