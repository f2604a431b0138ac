/** What a status event is about. */
export enum StatusType {
  Connection = 'connection',
  Journey = 'journey',
}

/** Where a journey stands, for whoever drives several at once. */
export enum JourneyStatus {
  Idle = 'idle',
  Start = 'start',
  InProgress = 'inProgress',
  ActionRequired = 'actionRequired',
  Done = 'done',
}

/** How a flow ended, in its status event. */
export enum FlowResultStatus {
  Success = 'success',
  Fail = 'fail',
  Cancel = 'cancel',
  Abort = 'abort',
  Android = 'android',
  Apple = 'apple',
  Error = 'error',
}

/** What a waiting journey is asked to do. */
export enum JourneyActionKind {
  RunTests = 'runTests',
  SelectTests = 'selectTests',
  StartTransfer = 'startTransfer',
}

/** What happened to the connection of a device. Nothing reads it yet. */
export enum KitConnectionEvent {
  KitConnected = 'kitConnected',
  DeviceConnected = 'deviceConnected',
  KitDisconnected = 'kitDisconnected',
  RemoteHostDisconnected = 'remoteHostDisconnected',
}

/** The result of a check beside its caption. */
export enum CheckStatus {
  Pass = 'pass',
  Fail = 'fail',
  Warning = 'warning',
  Unknown = 'unknown',
}

/** Whose reference a number is. */
export enum ReferenceKind {
  QorRef = 'qorRef',
  PartnerRef = 'partnerRef',
}

/** The steps that a journey reports while it shows them. */
export enum ViewStepName {
  Healthcheck = 'healthcheck',
  DiagnosticsTestsSelection = 'diagnostics_tests_selection',
  DiagnosticsTestsExecution = 'diagnostics_tests_execution',
  DiagnosticsTestsResults = 'diagnostics_tests_results',
  DiagnosticsSmartSuggestions = 'diagnostics_smart_suggestions',
  DeviceTimeline = 'device_timeline',
  Preconditions = 'preconditions',
  AppDownload = 'app_download',
  InProgress = 'in_progress',
  AccordionSummary = 'accordion_summary',
  RomSelection = 'rom_selection',
}

/** Ways to pair two phones. */
export enum PairingMethod {
  ShowQR = 'showQR',
  ScanQR = 'scanQR',
  ShowCode = 'showCode',
  EnterCode = 'enterCode',
}

/** What the pairing screen shows. */
export enum PairingDisplay {
  ShowQR = 'ShowQR',
  ShowCode = 'ShowCode',
  ScanQR = 'ScanQR',
  EnterCode = 'EnterCode',
  USB = 'USB',
}

/** What the connect button of a device offers. */
export enum ConnectionControlState {
  Connect,
  Disconnect,
  Irrelevant,
  Hidden,
}
