/** What a pop-up asks of the screens around it. */
export enum ActionTrigger {
  RunTests = 'runTests',
  Unknown = 'unknown',
  CloseApp = 'closeApp',
}

/** What a tile, a card or a suggestion does when it is chosen: the `actionType` of configured actions. */
export enum ActionType {
  Url = 'url',
  CompanionUrl = 'companionURL',
  Flow = 'flow',
  Dialer = 'dialer',
  Settings = 'settings',
  Execute = 'execute',
  LegacyFlow = 'legacyFlow',
  VantrelCloud = 'vantrelCloud',
  Dismiss = 'dismiss',
  Retest = 'retest',
  ShowQR = 'showQR',
  Instructions = 'instructions',
  Category = 'category',
  Update = 'update',
  Log = 'log',
  EventTrigger = 'eventTrigger',
}

/** What an update action brings up to date. */
export enum UpdateTarget {
  System = 'system',
  App = 'app',
}

/** Device actions that a suggestion can run. */
export enum SuggestionHandlerKind {
  BrowserLinking = 'browserLinking',
  SuggestionsHandler = 'suggestionsHandler',
  CreateShortcut = 'createShortcut',
  GeneralSearchMarket = 'generalSearchMarket',
  OpenApplicationByPackageName = 'openApplicationByPackageName',
}

/** The phone's own screens that a suggestion can open. */
export enum SuggestionScreen {
  ApplicationManager = 'suggestionApplicationManager',
  AirplaneModeScreen = 'suggestionAirplaneModeScreen',
  NFCSettingsScreen = 'suggestionNFCSettingsScreen',
  WifiNetworksScreen = 'suggestionWifiNetworksScreen',
  MobileNetworksScreen = 'suggestionMobileNetworksScreen',
  BackAndRestoreScreen = 'suggestionBackAndRestoreScreen',
  InternalStorageScreen = 'suggestionInternalStorageScreen',
  AutoRestart = 'suggestionAutoRestart',
  ApnScreen = 'suggestionApnScreen',
  SecurityScreen = 'suggestionSecurityScreen',
}

/** What a promotion card advertises. */
export enum PromotionType {
  Tradein = 'tradein',
  Repair = 'repair',
  Carrier = 'carrier',
  CpoDeviceUpgrade = 'cpoDeviceUpgrade',
  Regional = 'regional',
  Battery = 'battery',
}

/** Where a reported pop-up was opened from. */
export enum PopupOrigin {
  Homepage = 'homepage',
  Promotions = 'promotions',
}

/** How the customer left a redirect screen, in its record. */
export enum RedirectClickKind {
  Back = 'Back',
}

/** What the customer did on a redirect screen. */
export enum SummaryEvent {
  Summary = 'summary',
  CardClicked = 'cardClicked',
  Finish = 'finish',
}

/** What a chatbot answer offers to do. */
export enum ChatbotActionKind {
  RunTests = 'RunTests',
  Promotion = 'Promotion',
  Dismiss = 'Dismiss',
}

/** How a chatbot conversation ended. */
export enum ChatbotExitCode {
  Exit = 'Exit',
  Done = 'Done',
  Remove = 'Remove',
}

/** How the search screen was reached. */
export enum SearchMode {
  Search = 'search',
  Normal = 'normal',
  SearchChip = 'searchChip',
}

/** What the customer chose beside the search results. */
export enum SmartSearchAction {
  RunFullDiagnostics = 'runFullDiagnostics',
  Search = 'search',
  BackHome = 'backHome',
}
