/** The kinds of session report. */
export enum ReportKind {
  Healthcheck = 'healthcheck',
  Diagnostics = 'diagnostics',
}

/** Whether a report is e-mailed by itself or by a button. */
export enum ReportMode {
  Auto = 'auto',
  Manual = 'manual',
}

/** The sections of a session report. */
export enum ReportSection {
  Header = 'header',
  Device = 'device',
  SessionInformation = 'sessionInformation',
  Summary = 'summary',
  ColorLegend = 'colorLegend',
  Info = 'info',
  Healthcheck = 'healthcheck',
  HealthcheckOptimizations = 'healthcheckOptimizations',
  Recommendations = 'recommendations',
  Tests = 'tests',
  DiagnosticsOptimizations = 'diagnosticsOptimizations',
  Suggestions = 'suggestions',
  OperatorNotes = 'operatorNotes',
  TitlesOnly = 'titlesOnly',
  DeviceInfoSimple = 'deviceInfoSimple',
  DiagnosticsCategories = 'diagnosticsCategories',
  NextSteps = 'nextSteps',
  AccountReview = 'accountReview',
  FooterDecoration = 'footerDecoration',
}

/** How a summary step ends. */
export enum SummaryExitAction {
  Close = 'close',
  Continue = 'continue',
  Retry = 'retry',
  RunAdditional = 'runAdditional',
}

/** The columns of the device history lookup. */
export enum HistoryLookupColumn {
  DeviceDetails = 'deviceDetails',
  DeviceIMEI = 'deviceIMEI',
  SubmissionDate = 'submissionDate',
  StoreId = 'storeId',
  Status = 'status',
  StatusDetails = 'statusDetails',
}

/** Caption keys of the device history lookup. */
export enum HistoryLookupStringKey {
  PaginationCaption = 'pagination_caption',
  SearchButtonCaption = 'search_button_caption',
  RefNumberSectionTitle = 'ref_number_section_title',
  RefSearchButtonCaption = 'ref_search_button_caption',
  FilterSectionTitle = 'filter_section_title',
  StoreSearchButtonCaption = 'store_search_button_caption',
  StatusUnknown = 'status_unknown',
  StatusAbandoned = 'status_abandoned',
  StatusOpen = 'status_open',
  StatusClosed = 'status_closed',
  QuoteTitle = 'quote_title',
  QuoteDescription = 'quote_description',
  QuoteMinimalDescription = 'quote_minimal_description',
  NoResultsTitle = 'no_results_title',
  PageTitle = 'page_title',
}
