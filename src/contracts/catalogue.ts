/*
 * Ties each view name to the contract of its input, result and events, and makes one token for
 * each name. The list of names is the single source: the union of names comes from it, the mapped
 * type turns that union into typed tokens, and the last statement builds the matching objects at
 * run time. Contracts reach the interface in two ways, as members written here or merged in by
 * contract files that declare this module again, as the one for `TableView` does. The contracts
 * exist for the compiler alone.
 */
import type { DeviceCareIntroView } from './device-care-intro.ts'
import type { InstructionsView } from './instructions.ts'
import type { MobileDockyraView } from './mobile-dockyra.ts'
import type { OnBoardingView } from './on-boarding.ts'
import type { PermissionRequestView } from './permission-request.ts'
import type { PopUpView } from './pop-up.ts'
import type { PreloaderView } from './preloader.ts'
import type { PromptFullScreenView, PromptView } from './prompt.ts'
import type { PromptErrorView } from './prompt-error.ts'
import type { PromptListView } from './prompt-list.ts'
import type { ShowQRView } from './show-qr.ts'
import type { SteppedOnBoardingView } from './stepped-on-boarding.ts'
import type { TermsAndConditionsView } from './terms-and-conditions.ts'
import type { TextInputPromptView } from './text-input-prompt.ts'
import type { TroubleshootConnectivityView } from './troubleshoot-connectivity.ts'
import type { VideoPlayerView } from './video-player.ts'
import type { ViewContract, ViewToken } from './view-contract.ts'

/** The contract of each view, one file a view. */
export interface ViewContracts {
  /**
   * A key has to be spelled as in `viewNames`, since the two are matched by name alone. A key that
   * the list lacks compiles but gets no token. Merged declarations may repeat a key only with the
   * same type.
   */
  DeviceCareIntro: DeviceCareIntroView
  Instructions: InstructionsView
  MobileDockyra: MobileDockyraView
  OnBoarding: OnBoardingView
  PermissionRequest: PermissionRequestView
  PopUp: PopUpView
  Preloader: PreloaderView
  Prompt: PromptView
  PromptError: PromptErrorView
  PromptFullScreen: PromptFullScreenView
  PromptList: PromptListView
  ShowQR: ShowQRView
  SteppedOnBoarding: SteppedOnBoardingView
  TermsAndConditions: TermsAndConditionsView
  TextInputPrompt: TextInputPromptView
  TroubleshootConnectivity: TroubleshootConnectivityView
  VideoPlayer: VideoPlayerView
}

/**
 * `as const` keeps each entry as a literal type. Without it `ViewName` would widen to `string`,
 * and a misspelled name would no longer be a compile error.
 */
const viewNames = [
  'MachineLayout',
  'Text',
  'ImageCard',
  'ProgressTile',
  'SelectionGrid',
  'DeviceDashboard',
  'WindowLayout',
  'SelectionList',
  'RetailDockyra',
  'LegacyProcessHost',
  'ConnectDevice',
  'DiagnosticsCategorySelection',
  'DiagnosticsServiceOptions',
  'DiagnosticsTestsExecution',
  'DiagnosticsSummary',
  'DiagnosticsSmartSuggestions',
  'WebDockyra',
  'MobileDockyra',
  'Prompt',
  'PromptList',
  'PromptFullScreen',
  'PromptError',
  'PromptConnectTerminal',
  'PromptInputFields',
  'FullScreenPrompt',
  'TextInputPrompt',
  'ConnectFromDevice',
  'ConnectionMethods',
  'AndroidToggleUSBDebugging',
  'AppleLaunchAgent',
  'ConnectDeviceMessage',
  'Preloader',
  'AppleTrustMessage',
  'Healthcheck',
  'OnBoarding',
  'ApplicationManagement',
  'TermsAndConditions',
  'PermissionRequest',
  'BatteryOptimization',
  'StorageOptimization',
  'ContentView',
  'TroubleshootConnectivity',
  'VideoPlayer',
  'ViewGroup',
  'ConnectivityAppDelivery',
  'Instructions',
  'ShowQR',
  'ShareableReport',
  'DeviceTimeline',
  'CosmeticQuestions',
  'TradeinSummary',
  'EligibilitySummary',
  'FlowInstructions',
  'JourneyIntro',
  'Redirect',
  'CosmeticMultiQuestions',
  'ManualEntry',
  'TableView',
  'LookupDevice',
  'StoreLocator',
  'PairingMethods',
  'ScanCode',
  'DataSelection',
  'Permissions',
  'PairingExecute',
  'EligibilitySummaryResult',
  'RoleSelection',
  'CriticalError',
  'SteppedOnBoarding',
  'ScreenDamageDetector',
  'RearCasing',
  'Quotes',
  'TransferProgress',
  'CardPreviewView',
  'Promotion',
  'PopUp',
  'PopUpsList',
  'MultiOptionSingleSelection',
  'IFrame',
  'ResultList',
  'WipeCertificate',
  'PrintDocument',
  'SwipeContentView',
  'InProgress',
  'Preconditions',
  'AppDownload',
  'AccordionSummary',
  'RomSelection',
  'QrDeliveryAndConnect',
  'RepairParts',
  'Tutorials',
  'Category',
  'ChipSelection',
  'SmartSearch',
  'DeviceCareIntro',
  'PreDiagnostics',
  'HistoryLookup',
  'DeviceAccessories',
  'Chatbot',
] as const

export type ViewName = (typeof viewNames)[number]

/** The catalogue of views: a token for each name that flows can open. */
export type ViewInterfaces = {
  /**
   * `TableView` is a key of `ViewContracts`, so its token is a `ViewToken<TableViewView>`. A name
   * without an entry falls back to the general `ViewContract`, so it can be opened but its input
   * isn't checked in detail.
   */
  readonly [Name in ViewName]: ViewToken<Name extends keyof ViewContracts ? ViewContracts[Name] : ViewContract>
}

/**
 * The callback makes a new object for each name, so tokens differ by identity though all are
 * empty; a shared object would make them equal. A token doesn't hold its own name. The cast is
 * needed because `Object.fromEntries` loses the literal keys.
 */
export const viewInterfaces = Object.fromEntries(viewNames.map(name => [name, {}])) as ViewInterfaces
