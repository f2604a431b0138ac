import { array, enum_, type InferOutput, number, object, optional, picklist, record, string, union } from 'valibot'
import { DevicePanelState, documentContract } from '#shared'
import { flowInput, hookLists, journeyHooks } from '../../hooks/hook-document.ts'
import { popupConfig } from '../../popups/popup-document.ts'
import { termsCheckboxes } from '../../terms/terms-document.ts'
import { actionTypeData } from '../../tile-actions/action-document.ts'
import {
  accessibilityOptions,
  captions,
  configurationDomainNames,
  flag,
  iconDescriptor,
  iconType,
  text,
} from '../../toolkit/index.ts'

const barStyle = optional(picklist(['dark', 'light']))

/** The phone's status bar as it looks when a screen opens and after it closes. */
const statusBar = optional(
  object({
    color: optional(object({ onEnter: text, onExit: text })),
    style: optional(object({ onEnter: barStyle, onExit: barStyle })),
  }),
)

const hooks = optional(journeyHooks)
const popups = optional(array(popupConfig))

const journey = object({
  id: string(),
  caption: string(),
  icon: text,
  iconType,
  handlerData: optional(object({ flow: text, flowInput, popups })),
  useHooks: flag,
  hooks,
  /** Runs over the current journey instead of in its place. */
  secondary: flag,
  /** Names the partial theme that the app wears while the journey is selected. */
  associatedExtensionTheme: text,
  /** Changes of the home screen at the journey's start and end, by the name of the shell event that makes them. */
  eventHandlers: optional(record(string(), object({ start: flag, end: flag }))),
})

/** What the evaluation of a device panel's section needs, by section type. */
const sectionOptions = object({
  batteryHealth: optional(object({ captions: object({ good: string(), warning: string(), bad: string() }) })),
  isUpToDate: optional(object({ upToDateCaption: string(), requiresUpdateCaption: string() })),
  powerLastRebootTime: optional(
    object({
      /** How long a phone may run before it should restart, by unit. */
      time: record(string(), number()),
      dateFormat: string(),
      caption: string(),
      overDueCaption: string(),
    }),
  ),
  storageInternalDetails: optional(object({ caption: string(), threshold: number() })),
})

const landingPageSettings = object({
  useOnBoardingFlow: flag,
  showOnBoarding: flag,
  showOnBoardingOnce: flag,
  preserveSplashScreen: flag,
  hideTnC: flag,
  alwaysShowTnC: flag,
  tncVariant: text,
  showTnCDeclineButton: flag,
  showTnCIUnderstand: flag,
  autoDismiss: optional(object({ dismissOnSecondLoad: flag, interval: optional(number()) })),
  hideDeviceInfo: flag,
  hideJourneyNavigation: flag,
  disableNotificationToggleOff: flag,
  statusBar,
  deviceInfoSections: optional(
    object({
      sections: array(object({ type: string(), order: number(), title: string(), visible: flag, availableOn: text })),
      options: optional(sectionOptions),
      accessibility: accessibilityOptions,
      state: optional(enum_(DevicePanelState)),
      actions: optional(array(object({ id: string(), caption: string(), journeyId: string() }))),
    }),
  ),
})

const onBoardingDetails = object({
  useStepperOnBoarding: flag,
  passLinksClickToHostApp: flag,
  showOnBoardingUnlessTermsAndConditionsAccepted: flag,
  showOnBoardingTermsAndConditions: flag,
  statusBar,
  introList: optional(
    array(
      object({
        id: text,
        order: optional(number()),
        title: text,
        description: text,
        secondaryDescription: text,
        icon: optional(union([iconDescriptor, string()])),
        iconType,
        skipButton: optional(object({ id: string(), caption: string() })),
      }),
    ),
  ),
  imageUri: text,
  logoIcon: optional(iconDescriptor),
  enableClose: flag,
  forceShowNavigation: flag,
})

const overflowMenu = object({
  show: flag,
  links: optional(
    array(
      object({
        id: string(),
        url: text,
        caption: string(),
        icon: optional(iconDescriptor),
        accessibilityOptions,
        categoryId: text,
        journeyId: text,
        actionData: optional(actionTypeData),
        hasToggle: flag,
      }),
    ),
  ),
  menuIcon: optional(iconDescriptor),
  closeButtonIcon: optional(iconDescriptor),
  openInNewWindowIcon: optional(iconDescriptor),
  topCaption: text,
  bottomCaption: text,
  position: optional(picklist(['left', 'right'])),
  fullScreen: flag,
  showFooterMenu: flag,
  hideTitleOnMenuOpen: flag,
  hideMenuOnBackNavigationShown: flag,
  overrideMenuZIndex: flag,
  closeButtonSettings: optional(object({ accessibility: accessibilityOptions })),
})

const appBarSettings = object({
  alwaysShowBackButton: flag,
  backNavigationButtonIcon: optional(iconDescriptor),
  logo: optional(iconDescriptor),
  appBarTitlesForStyleOverrides: optional(array(string())),
  addClickableTitle: flag,
  initialAppBarAppearance: flag,
  homeButton: optional(object({ show: flag, icon: optional(iconDescriptor) })),
  overFlowMenu: optional(overflowMenu),
})

const promptOption = object({ level: text, caption: string() })

/** Everything the home screen shows and starts. */
export const homeDocument = documentContract(
  configurationDomainNames.home,
  object({
    journeys: optional(array(journey)),
    /** What runs when the home screen opens: a flow's name, or the flow with its input. */
    initialFlow: optional(
      union([string(), object({ flowName: string(), autoExit: flag, flowInput, useHooks: flag, hooks, popups })]),
    ),
    initialFlowInput: flowInput,
    hooks: optional(hookLists),
    channel: text,
    strings: optional(captions),
    icons: optional(record(string(), iconDescriptor)),
    landingPageSettings: optional(landingPageSettings),
    onBoardingDetails: optional(onBoardingDetails),
    termsAndConditions: optional(object({ useCheckboxes: termsCheckboxes })),
    showAdditionalTandC: flag,
    requestPermissionsOnLaunch: optional(
      object({
        permissions: optional(array(string())),
        statusBar,
        stopEnforce: flag,
        requestPermissionsInMainFlow: flag,
      }),
    ),
    appBarSettings: optional(appBarSettings, {}),
    footer: optional(
      object({
        links: optional(array(string())),
        details: optional(array(string())),
        title: text,
        accessibilityOptions,
        frameworkId: optional(object({ caption: string(), copyIcon: optional(iconDescriptor) })),
      }),
    ),
    showFooter: flag,
    progressBar: optional(object({ completedCaption: text })),
    showBottomNav: flag,
    enableSearch: flag,
    checkForUpdate: optional(
      object({
        checkForUpdate: flag,
        updatePrompt: optional(
          object({
            title: string(),
            description: string(),
            ignoreOption: promptOption,
            updateOption: promptOption,
          }),
        ),
      }),
    ),
    notificationsReportingProperties: optional(
      object({ shouldReportProperties: flag, propertiesToReport: optional(array(string())) }),
    ),
  }),
)

export type HomeDocument = InferOutput<typeof homeDocument.schema>
export type JourneyConfig = InferOutput<typeof journey>
/** By section type. */
export type SectionOptions = Required<InferOutput<typeof sectionOptions>>
export type StatusBar = NonNullable<InferOutput<typeof statusBar>>
