import type { TranslateableString } from '#contracts'
import type { ContextLogger, Device } from '#device'
import type { FlowProcedure, FlowProxy, FlowToolkit } from '#engine'
import type { EligibilityDecision } from './eligibility/eligibility-decision.ts'
import type { ConnectionMethod } from './stores/connection/connection-methods.ts'
import type { CardConfig } from './tile-actions/card-document.ts'

/** What the landing page is given: it decides nothing. */
export interface LandingInput {
  device: Device
  logger: ContextLogger
  /** Results of the flows that ran before, by name. */
  provider: FlowResultsProvider
  channel?: string
  /** The customer pressed Home since the app started. */
  isRestarted: boolean
  permissions?: string[]
  journeyId?: string
  /** The counter of a store that it runs at, as does whatever it runs within itself. */
  tabId?: string
  autoLaunchFlow?: AutoLaunchFlow
}

/** What every other flow that the home screen launches is given, besides what its journey configures. */
export interface FlowInput extends LandingInput {
  decision: EligibilityDecision
}

/** `main` holds the result of the last launched flow, every other name the results of the hook flows of that name. */
export type FlowResultsProvider = { main?: FlowResult | undefined } & Record<string, unknown>

/** How a journey ends. */
export interface FlowResult {
  exitCode?: string | number | undefined
  data?: unknown
  context?: unknown
  /** The customer refused, or went back where there was a way on. What this comes before doesn't start. */
  callsOff?: boolean | undefined
}

/** Opens the app for one journey. */
export interface AutoLaunchFlow {
  journeyId?: string
  variant?: string
  flowInput?: Record<string, unknown> & { startWithIssueSelection?: boolean }
  logData?: unknown
}

/** How a running flow restyles the home screen around it. `homeChanges` says what each event changes there. */
export interface RestylingEvents {
  setAppTitle: { title?: Caption; revertToDefault?: boolean }
  /** Hidden `unlessNeeded`, it stays where its arrow is the only way back. */
  toggleAppBar: Shown & { unlessNeeded?: boolean }
  /** The other way round than the name says: `show` hides the toolbar. */
  toggleToolbar: Shown
  toggleAppBarBackButton: Shown & { whiteBackNavigationButton?: boolean }
  showSearchOption: Shown
  toggleFooter: Shown
  toggleDeviceInfoPanel: Shown
  toggleProgressBar: Shown & { value?: number }
  toggleNavigationBar: Shown
  toggleBottomNavigationBar: Shown
  /** What a store has in that button's place may stay as it is. */
  toggleCloseButton: Shown & { skipRetail?: boolean }
  toggleHomeButton: Shown
  toggleOverflowMenu: Shown
  progressBarSteps: { steps?: ProgressStep[] } | ProgressStep[]
  progressBarCurrentStepId: { stepId: string; description?: Caption }
}

/** Everything that a running flow tells the home screen. */
export interface ShellEvents extends RestylingEvents {
  handleBackButtonByChildren: unknown
  stopSearch: void
  /** The journey's state, for whoever drives several journeys at once. */
  status: { type: string; status: string; reason?: string }
  /** Something happened in the journey that pop-ups beside it may give way to. */
  eventTriggered: { name?: string }
  /** A pop-up for the running journey to show. */
  displayPopup: DisplayedPopup
  /** An action on a card asks the screens around it for something, such as "closeApp". */
  actionTrigger: { name: string }
  /** The customer left the diagnostics before their summary: whether any test had run. */
  areTestRunned: boolean
  /** The device's history can be seen. */
  timelineLoaded: boolean
  /** A history that follows a running session is on the screen. */
  timelineStatus: boolean
  // For a store's screen that drives phones over cable: what its tab shows, and how to take the cable's events meanwhile.
  updateTab: { tabId: string; data: { hideJourneysView: boolean } }
  /** More is known of the phone: it trusts the store's computer, or its number was typed. */
  deviceArrived: { device: Device }
  /** The code that another phone shows was entered, to reach it without a cable. */
  connectionMethodEnterCode: { enteredCode: number; id: string; activeRole: number; tabId: string }
  pauseDeviceNotifications: object
  resumeDeviceNotifications: object
  toggleDeviceDisconnectionPrompt: unknown
  /** Whether the journey goes on without its phone. It says that by `goOnWithoutPhone`. */
  continueOnDisconnect: unknown
  /** Other phones are for the journey, too, and it sees to it by itself which one it is. Or it says so of each that comes. */
  takesOtherPhones: boolean | ((phone: Device) => Promise<boolean>)
  /** "expand" opens the panel with the tab's phone, any other text closes it. */
  toggleDevicePanel: string
  /** The phone on the cable has been emptied, and can be taken off. */
  deviceRemoval: boolean
}

/** What the home screen tells a running flow. */
export interface JourneyNotifications {
  back: unknown
  actionTrigger: ShellEvents['actionTrigger']
  displayPopup: DisplayedPopup
  eventTriggered: ShellEvents['eventTriggered']
  showSearch: boolean
  stopSearch: boolean
  handleBackButtonByChildren: unknown
  setAppTitle: ShellEvents['setAppTitle']
  /** Another phone takes the place of the one that the journey works on. */
  deviceArrival: { device: Device }
  deviceRemoval: unknown
  /** The phone won't come back: the journey makes do with what it knows by now. */
  deviceGone: unknown
  deviceReconnected: unknown
  toggleDeviceDisconnectionPrompt: unknown
  /** Whether the box that joins phones to a store's computer is plugged in. */
  boxConnected: boolean
  /** Another phone can be reached without a cable, by this code. */
  remoteConnection: { details: { id: string }; connectionMethods?: ConnectionMethod[] }
}

/** A card, with the captions of the flow that chose it. */
export interface DisplayedPopup {
  cardConfiguration: CardConfig
  toolkit: Pick<FlowToolkit, 'tx'>
}

/** A flow that the home screen can launch. */
export type JourneyFlow<Input extends object = object, Output = FlowResult | object> = LaunchedFlow<
  FlowInput & Input,
  Output
>

export type LaunchedFlow<Input extends LandingInput, Output = FlowResult | object> = FlowProcedure<
  Input,
  Output,
  ShellEvents,
  JourneyNotifications
>

export type RunningJourney = FlowProxy<unknown, ShellEvents, JourneyNotifications>

/** What a journey works with. */
export type JourneyToolkit<Input = unknown> = FlowToolkit<Input, ShellEvents, JourneyNotifications>

type Caption = string | TranslateableString
type Shown = { show: boolean }

export interface ProgressStep {
  id: string
  caption?: Caption
  description?: Caption
  hidden?: boolean
}
