/** How the customer leaves an introduction. */
export enum IntroAction {
  Summary = 'summary',
  Close = 'close',
  Continue = 'continue',
}

/** The buttons of the stepped onboarding. */
export enum OnboardingButton {
  Next = 'next',
  Previous = 'previous',
  Finish = 'finish',
}

export enum MachineStatus {
  Unavailable,
  Pending,
  Ready,
}

/** The state of one step of a progress tile. */
export enum ProgressStepStatus {
  Error,
  PendingAction,
  Primary,
  Running,
  Success,
  Skipped,
}

export enum ProgressTileStatus {
  Error,
  PendingAction,
  Primary,
  Running,
  Success,
}

/** The tone of an alert of the store's home screen. */
export enum ViewAlertSeverity {
  Error = 'error',
  Info = 'info',
  Success = 'success',
  Warning = 'warning',
}

export enum ViewAlertVariant {
  Standard = 'standard',
  Outlined = 'outlined',
  Filled = 'filled',
}

/** What an alert of the store's home screen is about. */
export enum ViewAlertType {
  DeviceMinimized = 'deviceMinimized',
  TabStatus = 'tabStatus',
  ServiceMonitor = 'serviceMonitor',
  Welcome = 'welcome',
}

/** How a clerk leaves the question for a terminal's code without an answer. */
export enum PromptConnectTerminalAction {
  Skip = 'skip',
  Close = 'close',
}

/** How a clerk leaves a form over the page. */
export enum PromptInputFieldsAction {
  Close = 'close',
  Continue = 'continue',
}
