/** The severity of a business record. */
export enum LogSeverity {
  critical = 'critical',
  error = 'error',
  warning = 'warn',
  info = 'info',
  debug = 'debug',
}

/** The `type` of the "web_service" record that every call of a cloud service writes. */
export enum CloudServiceName {
  FMiP = 'FMiP',
  Blacklist = 'Blacklist',
  Warranty = 'Warranty',
  IsOfferAvailable = 'IsOfferAvailable',
  OTAC = 'OTAC',
  TradeIn = 'TradeIn',
  ReferenceCodes = 'ReferenceCodes',
  LogisticsIntegration = 'LogisticsIntegration',
  Timeline = 'Timeline',
  LegacyProcessIntegration = 'LegacyProcessIntegration',
  DeviceInfo = 'DeviceInfo',
  ServiceLocation = 'ServiceLocation',
  FlowIntegration = 'FlowIntegration',
  DataExport = 'DataExport',
  GSXWarranty = 'GSXWarranty',
  GSXFMiP = 'GSXFMiP',
  GSXDiagnostics = 'GSXDiagnostics',
  Grading = 'Grading',
  Messaging = 'Messaging',
  UnifiedContentProvider = 'UnifiedContentProvider',
  Relay = 'Relay',
  DevicesIssues = 'DevicesIssues',
  CarrierRestriction = 'CarrierRestriction',
  MachineLearning = 'MachineLearning',
}

/** How a message reaches the customer. */
export enum MessagingChannel {
  Email = 'EMAIL',
  Sms = 'SMS',
  Survey = 'SURVEY',
}

/** How far a message has come. */
export enum MessageDeliveryStatus {
  Unknown = 'UNKNOWN',
  Sent = 'SENT',
  Scheduled = 'SCHEDULED',
  Cancelled = 'CANCELLED',
  Failed = 'FAILED',
}
