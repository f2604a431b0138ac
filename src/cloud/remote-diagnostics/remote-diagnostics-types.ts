export enum RemoteDiagnosticsStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  NoDataForDevice = 'NO_DATA_FOR_DEVICE',
  InvalidDeviceIdentifier = 'INVALID_DEVICE_IDENTIFIER',
  InvalidDeviceIdentifierType = 'INVALID_DEVICE_IDENTIFIER_TYPE',
  NoProviderConfigured = 'NO_PROVIDER_CONFIGURED',
  InvalidTestsCategory = 'INVALID_TESTS_CATEGORY',
  ProviderError = 'PROVIDER_ERROR',
}

export enum RemoteDiagnosticsIdentifierType {
  Imei = 'IMEI',
  Serial = 'SERIAL',
}

/** How far a running category has come. */
export enum RemoteDiagnosticsCompletionStatus {
  NoDiagnosticSession = 'NO_DIAGNOSTIC_SESSION',
  NoTestInProgress = 'NO_TEST_IN_PROGRESS',
  InProgress = 'IN_PROGRESS',
  Aborted = 'ABORTED',
  Completed = 'COMPLETED',
}

/** How a category has ended. */
export enum RemoteDiagnosticsResult {
  Success = 'SUCCESS',
  Failure = 'FAILURE',
  Warning = 'WARNING',
  Cancel = 'CANCEL',
}

export enum RemoteDiagnosticsTestResult {
  Passed = 'PASSED',
  Failed = 'FAILED',
  Warning = 'WARNING',
  Cancel = 'CANCEL',
}

export enum RemoteDiagnosticsProvider {
  AppleGsx = 'APPLE_GSX',
}
