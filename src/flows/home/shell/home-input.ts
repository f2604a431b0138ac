import type { Translate } from '#engine'
import { ActionState } from '#shared'
import { translateAccessibilityOptions, translateIconAccessibility } from '../../toolkit/index.ts'
import type { HomeDocument } from './home-document.ts'
import type { HomeInput } from './shell-events.ts'

/** The native framework behind the app: its version, and the identifier of this installation. */
export interface FrameworkInfo {
  version?: string
  frameworkId?: string
}

interface HomeFacts {
  document: HomeDocument
  tx: Translate
  deviceInfo: HomeInput['deviceInfo']
  framework: FrameworkInfo
}

/** The button that closes the app, for the views that show one. */
export const closeButton = {
  id: 'close_button',
  state: ActionState.Enabled,
  icon: { icon: 'close', iconType: 'material' },
} as const

/** Makes the home view's input from the home document. */
export function mobileDockyraInput({ document, tx, deviceInfo, framework }: HomeFacts): HomeInput {
  const { appBarSettings, landingPageSettings, journeys = [], initialFlow } = document
  return {
    strings: {
      title: tx('vyd_title'),
      progressBarCompletedCaption: document.progressBar?.completedCaption
        ? tx(document.progressBar.completedCaption)
        : '',
    },
    deviceInfo,
    devicePanelOptions: undefined,
    journeys: journeys.map(({ caption, ...journey }) => ({ ...journey, caption: tx(caption) })),
    selectedJourney: journeys.find(({ handlerData }) => initialFlow && handlerData?.flow === initialFlow)?.id ?? '',
    hideDeviceInfo: landingPageSettings?.hideDeviceInfo,
    hideJourneyNavigation: landingPageSettings?.hideJourneyNavigation,
    disableNotificationToggleOff: landingPageSettings?.disableNotificationToggleOff,
    showBackNavigationButton: appBarSettings.alwaysShowBackButton ?? false,
    backNavigationButtonIcon: appBarSettings.backNavigationButtonIcon,
    showAppBar: appBarSettings.initialAppBarAppearance ?? true,
    addClickableTitle: appBarSettings.addClickableTitle,
    appBarTitlesForStyleOverrides: appBarSettings.appBarTitlesForStyleOverrides ?? [],
    logo: translateIconAccessibility(appBarSettings.logo, tx),
    closeButton: { button: closeButton, show: false },
    showSearchOption: false,
    searchIcon: translateIconAccessibility(document.icons?.searchBox, tx),
    showBottomNav: document.showBottomNav ?? false,
    overflowMenu: overflowMenu({ document, tx, framework }),
    overrideMenuZIndex: appBarSettings.overFlowMenu?.overrideMenuZIndex ?? false,
    showFooter: document.showFooter,
    footer: footer({ document, tx, framework }),
  }
}

function overflowMenu({ document, tx, framework }: Omit<HomeFacts, 'deviceInfo'>): HomeInput['overflowMenu'] {
  const {
    links = [],
    overrideMenuZIndex: _,
    topCaption,
    bottomCaption,
    ...menu
  } = document.appBarSettings.overFlowMenu ?? {}
  return {
    ...menu,
    links: links.map(({ url: _, ...link }) => ({
      ...link,
      caption: tx(link.caption),
      icon: translateIconAccessibility(link.icon, tx),
      accessibilityOptions: translateAccessibilityOptions(link.accessibilityOptions, tx),
    })),
    menuIcon: translateIconAccessibility(menu.menuIcon, tx),
    openInNewWindowIcon: translateIconAccessibility(menu.openInNewWindowIcon, tx),
    topCaption: topCaption ? tx(topCaption) : '',
    bottomCaption: bottomCaption
      ? tx(bottomCaption, { appVersion: framework.version, frameworkId: framework.frameworkId })
      : undefined,
    closeButtonSettings: {
      accessibility: translateAccessibilityOptions(menu.closeButtonSettings?.accessibility, tx),
    },
  }
}

function footer({ document, tx, framework }: Omit<HomeFacts, 'deviceInfo'>): HomeInput['footer'] {
  const { links = [], details = [], title, accessibilityOptions, frameworkId } = document.footer ?? {}
  const appVersion = framework.version?.split('.').slice(0, 3).join('.') ?? ''
  return {
    links: links.map(address => ({ id: address, caption: tx(`footer_link_${address}_caption`) })),
    details: details.map(id => ({
      id,
      caption: tx(`footer_details_${id}_caption`),
      value: id === 'footer_app_version' ? tx('${appVersion}$', { appVersion }) : tx(`footer_details_${id}_value`),
    })),
    title: title ? tx(title) : '',
    accessibilityOptions: translateAccessibilityOptions(accessibilityOptions, tx),
    frameworkId:
      frameworkId && framework.frameworkId
        ? {
            caption: tx(frameworkId.caption, { frameworkId: framework.frameworkId }),
            copyIcon: translateIconAccessibility(frameworkId.copyIcon, tx),
            frameworkId: framework.frameworkId,
          }
        : undefined,
  }
}
