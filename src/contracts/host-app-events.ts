/** Whatever the app tells the app around it, by event name. */
export interface HostAppEvents {
  // The app as a whole
  /** Its first page can be seen, or another that the splash page must not hide. */
  finishSplash: NoData
  appVersion: { version: string }
  /** How often it was started, this time included. */
  appLaunch: { count: number }
  deviceInfo: { make: string; model: string }
  /** Whether this is a moment to ask what the customer thinks. */
  feedBackButton: { show: boolean }
  /** Time to ask how the customer likes the app. */
  userSatisfaction: NoData
  /** Something is about to show that no survey should come before. */
  disableInitialSurvey: NoData
  userAction: UserAction
  /** The customer pressed a link that the app leaves to its host. */
  onLinkClick: { link: string }
  connectivityTroubleshootingConnectedEnd: { connectivityStatus: object }
  /** The app is over, and how it ended. */
  appClosed: { exitCode: number; payload?: unknown } | undefined

  // Journeys, and pages of cards
  journeyStart: { id: string; journeyId?: string | undefined; variantId?: string | undefined }
  redirectStart: { variant: string }
  redirectEnd: {
    actionId: string
    actionReportingName?: string | undefined
    cardReportingName?: string | undefined
  }

  // Introductions, of the app and of trade-ins
  onBoardingStart:
    | { isDisplayed: true }
    | { onboardingType: 'tradeinOnboarding'; initialOffer: object; previousQuote: object }
  onboardingDisplayed: { isDisplayed: boolean }
  onboardingEvent: { action: 'openLink'; url: string } | { action: 'deviceConfirmationOpen' }
  onboardingDone: { onboardingType: 'tradeinOnboarding'; action: 'newSession' }

  // Tests of the phone, and what they suggest
  categorySelection: { categoryIds: string[] }
  testStart: { id: string; categoryId: string }
  categorySummary: NoData
  /** Names of the suggestions by their severity. */
  categorySuggestionView: { id: string; listOfSuggestions: object }
  suggestionSelected: { category: string; id: string; reportingName: string }
  categorySuggestionAction: { suggestion: FollowedSuggestion }
  postDiagnostics: { runCount: number }

  // Care of the phone
  batteryOptimizationStart: object
  storageOptimizationEnd: NoData

  // Checks of what a phone is worth, and whether it is taken
  eligibilityStepStart: ReportedStep
  eligibilityStepAction: { stepAction: Partial<ReportedStep> & { questionAction?: object; linkActionType?: string } }
  eligibilityStepDone: ReportedStep & {
    resultSelected?: string
    value?: string | undefined
    testInfo?: object
    testResult?: string
  }
  eligibilitySummary: { result: string }
  eligibilitySummaryRetry: NoData
  eligibilitySummaryResults: NoData
  /** What a test on the phone asks or does, in its own words. */
  testPrompt: unknown
  testAction: unknown
  serviceError: { web_service: { type: string; error: object; output: object } }
  tradeInSummaryStart: {
    isEligible: boolean
    isFullPromotion: boolean
    referenceCode?: string | undefined
    lastStep?: string | undefined
    deviceInfo: { imei: string; capacity?: unknown }
    quotes: { title: string; value: string }[]
  }
  tradeInSummaryAction: { action: string; url?: string | undefined }
  tradeInSummaryDone: { action: string }
  postRepairReturn: { count: number }
}

type NoData = Record<string, never>

/** Something that the customer pressed. */
export interface UserAction {
  view: string
  id: string
  type: string
  info: object
}

interface FollowedSuggestion {
  id: string
  actionId: string
  friendlyName?: string | undefined
  actionType: string
  solutionType: string
}

interface ReportedStep {
  id: string
  reportingName?: string | undefined
  /** Of a validation: what it checks. */
  type?: string | undefined
  action?: string
  /** Of a question: the results that its answers stand for. */
  availableOptions?: unknown[]
}
