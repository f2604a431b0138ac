/** The `exitCode` of a flow's result: what its caller does next. Left out where there is nothing to add. */
export enum FlowExitCode {
  Close = 'close',
  Continue = 'continue',
  Restart = 'restart',
  ConnectionTimeOut = 'connectionTimeOut',
}

/** How the home flow, its onboarding and its terms end. */
export enum DockyraExitCode {
  Success,
  Failed,
  TncDeclined,
  Quit,
  Back,
}

/** The `reason` of a "journey_end" record. */
export enum JourneyExitCode {
  Done = 'Completed',
  Quit = 'Quit',
  Error = 'Error',
  Canceled = 'Canceled',
  ConnectionTimeOut = 'ConnectionTimeOut',
  PartiallyTransferred = 'PartiallyTransferred',
}

/** The `status` of a "journey_summary" record. */
export enum JourneyStep {
  Start = 'start',
  Action = 'action',
  Done = 'done',
  Skip = 'skip',
}

/** What carried a journey out: this framework, or a hosted legacy process. */
export enum JourneySource {
  Dovrekalin = 'Dovrekalin',
  Legacy = 'Legacy',
}

/** Record types that journey reporters share. */
export enum JourneyLogRecord {
  JourneyStart = 'journey_start',
  JourneyEnd = 'journey_end',
  JourneySummary = 'journey_summary',
  ChannelDetails = 'channel_details',
  CustomerInfo = 'customer_info',
}

/** How journeys end that others wait for. */
export enum BlockerResult {
  Success = 'Success',
  Failed = 'Failed',
  Canceled = 'Canceled',
}
