/** The kinds of session in the device timeline. */
export enum SessionType {
  Diagnostics = 'Diagnostics',
  Healthcheck = 'Healthcheck',
  Troubleshoot = 'Troubleshoot',
  Transfer = 'Transfer',
  Wipe = 'Wipe',
  Tradein = 'Tradein',
  RepairReturn = 'RepairReturn',
  EvaluateDevice = 'EvaluateDevice',
  Eligibility = 'Eligibility',
  Flash = 'Flash',
  Mobile = 'Mobile',
  Issue = 'Issue',
  Explore = 'Explore',
}

/** How a session ended. */
export enum SessionStatus {
  Success = 'Success',
  Fail = 'Fail',
  Cancel = 'Cancel',
  InProgress = 'InProgress',
  Incomplete = 'Incomplete',
}

/** Whether a session still goes on. */
export enum TimelineSessionState {
  Open = 'OPEN',
  Closed = 'CLOSED',
  Abandoned = 'ABANDONED',
  Unknown = 'UNKNOWN',
}

/** The sections of the device timeline. */
export enum TimelineSectionKind {
  CustomReferenceCodeSection = 'customReferenceCodeSection',
  Healthcheck = 'healthcheck',
  Eligibility = 'eligibility',
  Troubleshoot = 'troubleshoot',
  LogisticsNotificationUpdates = 'logisticsNotificationUpdates',
  RepairTicket = 'repairTicket',
  StoreLocatorInfo = 'storeLocatorInfo',
  CustomerInfo = 'customerInfo',
  ShippingInfo = 'shippingInfo',
  Grade = 'grade',
  Wipe = 'wipe',
  Transfer = 'transfer',
  SubmissionOption = 'submissionOption',
  Warranty = 'warranty',
}

/** The result of a test as the timeline service writes it. */
export enum TimelineTestResult {
  Pass = 'Pass',
  Fail = 'Fail',
  Aborted = 'Aborted',
  Skipped = 'Skipped',
  Error = 'Error',
  NotSupported = 'NotSupported',
  Timeout = 'Timeout',
  NotFound = 'NotFound',
}

/** The result of a check as the timeline service writes it. */
export enum TimelinePassFail {
  Pass = 'Pass',
  Fail = 'Fail',
}

/** The eligibility verdict as the timeline service writes it. */
export enum TimelineEligibility {
  Eligible = 'Eligible',
  Ineligible = 'Ineligible',
  EligibleWithScreenDamage = 'EligibleWithScreenDamage',
  NotDetermined = 'NotDetermined',
}

/** The severity of a test as the timeline service writes it. */
export enum TimelineSeverityLevel {
  Blocker = 'Blocker',
  Critical = 'Critical',
  Major = 'Major',
  Minor = 'Minor',
  None = 'None',
}

/** How a content transfer ended. */
export enum TimelineTransferStatus {
  InProgress = 'InProgress',
  Complete = 'Complete',
  Failed = 'Failed',
  Canceled = 'Canceled',
  PartialTransferred = 'PartialTransferred',
}

/** What a content transfer moved. */
export enum TimelineTransferContentType {
  Contacts = 'Contacts',
  Video = 'Video',
  Photo = 'Photo',
  Sms = 'SMS',
  Sound = 'Sound',
  Migration = 'Migration',
  CallLogs = 'CallLogs',
  Calender = 'Calender',
  Wallpaper = 'Wallpaper',
  Documents = 'Documents',
  Apps = 'Apps',
}

/** The kinds of chart as the timeline service writes them. */
export enum TimelineChartType {
  Gauge = 'Gauge',
  Pie = 'Pie',
  Bar = 'Bar',
  Line = 'Line',
  Doughnut = 'Doughnut',
}

/** The result of a validation as the timeline service writes it. */
export enum ValidationOutcome {
  Pass = 'Pass',
  Fail = 'Fail',
  NotFound = 'NotFound',
}

/** How a service behind the timeline answered. */
export enum IntegrationStatus {
  Ok = 'OK',
  ServerError = 'SERVER_ERROR',
  NoIntegrationConfigured = 'NO_INTEGRATION_CONFIGURED',
  ProviderError = 'PROVIDER_ERROR',
  InvalidInput = 'INVALID_INPUT',
}

/** What a repair shop reports. */
export enum RepairNotificationType {
  DeviceReceivedOk = 'DEVICE_RECEIVED_OK',
  DeviceMismatch = 'DEVICE_MISMATCH',
  ServiceSummaryRepaired = 'SERVICE_SUMMARY_REPAIRED',
  ServiceSummaryUnrepaired = 'SERVICE_SUMMARY_UNREPAIRED',
  PaymentRequired = 'PAYMENT_REQUIRED',
  PaymentReceived = 'PAYMENT_RECEIVED',
  PaymentRejectedByCustomer = 'PAYMENT_REJECTED_BY_CUSTOMER',
  PaymentApprovedByRep = 'PAYMENT_APPROVED_BY_REP',
  PaymentRejectedByRep = 'PAYMENT_REJECTED_BY_REP',
  DeviceShippedBack = 'DEVICE_SHIPPED_BACK',
}

/** Whether a quote is binding. */
export enum QuoteKind {
  Initial = 'Initial',
  Final = 'Final',
}

/** How a question was answered. */
export enum QuestionInputKind {
  Radio = 'RADIO',
  Text = 'TEXT',
}

/** Whether a step took place. */
export enum PerformedStatus {
  Performed = 'Performed',
  NotPerformed = 'NotPerformed',
}
