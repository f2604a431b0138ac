import { anything, named, request, serviceTable, sticky } from './service-table.ts'

export enum ErrorReportingRequest {
  Subscribe,
  EmitError,
}

export enum ReportedErrorSeverity {
  Critical = 'critical',
  Warning = 'warning',
}

export enum ReportedErrorId {
  FrameworkCrashed = 0,
  LegacyProcessInitTimeout = 1,
  AuthServiceCannotGetToken = 161,
  AuthServiceRefreshTokenMaximumRetriesFailiure = 162,
  ConfigurationServiceCannotStart = 176,
  KeystoreServiceCannotDecryptData = 193,
  LoggingServiceSendingLogFailed = 209,
}

/** Errors that the phone's services report. */
export const errorReporting = serviceTable('errorReporting', ErrorReportingRequest, {
  /** Its `error` is one of the reports and does not end the subscription. */
  subscribe: request(ErrorReportingRequest.Subscribe, named<`${ReportedErrorSeverity}`>()('severity'))
    .streams(anything('critical'), anything('warning'), anything('error'), sticky(anything('initial')))
    .survivesReconnection(),
  emitError: request(ErrorReportingRequest.EmitError, named<ReportedErrorId>()('errorCode'), anything('params')),
})
