/** The result of every test. */
export enum TestResultCode {
  Pass,
  Fail,
  Aborted,
  Skipped,
  NotSupported,
  Timeout,
}

/** The outcome of a test as the device timeline numbers it, which differs from `TestResultCode` above 3. */
export enum TestOutcome {
  Pass,
  Fail,
  Aborted,
  Skipped,
  Error,
  Partial,
  Cancelled,
  NotSupported,
  Timeout,
}

/** How grave a failed test is. */
export enum Severity {
  Critical,
  Major,
  Minor,
  Blocker,
}

/** What an interactive test sends to the flow that runs it. */
export enum SuggestionKind {
  Retry = 'retry',
  Prompt = 'prompt',
  Action = 'action',
}

/** Tests of a display connected over HDMI. */
export enum DisplayDeviceTestName {
  DisplayResolutionTest = 'displayResolutionTest',
  PanelTest = 'panelTest',
  AudioTest = 'audioTest',
  VideoTest = 'videoTest',
  StreamingTest = 'streamingTest',
}

/** Network tests of a display connected over HDMI. */
export enum NetworkTestKind {
  Wifi = 'wifi',
  Lan = 'lan',
}

/** The groups of the diagnostics summary. */
export enum TestResultGroup {
  Fail = 'fail',
  Success = 'success',
  Skip = 'skip',
}

/** The pages of the health check. */
export enum HealthcheckViewPart {
  Main = 'main',
  CategoryInfo = 'categoryInfo',
  Recommendation = 'recommendation',
}

/** The kinds of chart. */
export enum ChartType {
  Gauge,
  Pie,
  Bar,
  Line,
  Doughnut,
}

/** The severity of a failed test under the name that test configurations use. */
export { Severity as TestSeverity }
