import type {
  IntegrationStatus,
  PerformedStatus,
  QuestionInputKind,
  QuoteKind,
  RepairNotificationType,
  SessionStatus,
  TimelineChartType,
  TimelineEligibility,
  TimelineSeverityLevel,
  TimelineTestResult,
  TimelineTransferContentType,
  TimelineTransferStatus,
  ValidationOutcome,
} from '#shared'

/** The service may leave any member out, or empty. */
type Told<Members> = { [Name in keyof Members]?: Members[Name] | null | undefined }

/**
 * One session of a device's history: a journey that the device went through. Each kind fills the members that belong to it;
 * `__typename` tells the kind, by `sessionTypeByTypename`. Times are ISO texts.
 */
export type TimelineSession = SharedMembers &
  TroubleshootMembers &
  WipeMembers &
  TransferMembers &
  Told<{
    // Diagnostics
    grading: unknown
    // Health check
    categories: CategorySeverity[]
    // Flash
    flashInfo: Told<{
      deviceMode: string
      durationSec: number
      postOsVersion: string
      preOsVersion: string
      romId: string
    }>
    preconditions: ValidationResult[]
    // Eligibility and repair
    eligibility: EligibilityResults
    // Trade-in
    questions: QuestionAnswer[]
    validationResults: ValidationResult[]
    latestOffer: TimelineOffer[]
    grade: TimelineGrade
    eligibilitySession: Told<{ eligibility: EligibilityResults }>
    saleNotifications: Told<{
      input: Told<{ referenceCode: string; partnerRef: string; salePrice: number; repId: string }>
      output: Told<{ status: string; bonusQuoteId: string; remainingBonusQuantity: number }>
    }>[]
    // Trade-in and repair: journeys that were a part of this one
    wipe: WipeSession
    transfer: TransferSession
    // Repair
    troubleshoot: TroubleshootSession
    repairTicket: RepairTicket
    /** The service tells the first two at most. */
    storeLocatorInfo: Told<{ address: string; storeId: string; storeName: string; msisdn: string; email: string }>
    logisticsNotificationUpdates: Told<{ status: unknown; notificationsWithTimestamps: TimestampedNotification[] }>
    shippingInfo: ShippingInfo
    submissionOption: Told<{ submissionOptionId: string; reportingName: string }>
    warranty: Told<{
      inWarranty: boolean
      outOfWarrantyReasonId: string
      outOfWarrantyReasonText: string
      deviceStateByEligibilityResult: boolean
    }>
  }>

type SharedMembers = Told<{
  __typename: string
  sessionInfo: TimelineSessionDetails
  customerInfo: AddressAndContact
  /** A session without it was one of a phone. */
  deviceInfo: TimelineDeviceInfo
}>

type TroubleshootMembers = Told<{
  skippedDiagnostics: unknown
  diagnosticsCategories: CategorySeverity[]
  testResults: TestResult[]
  suggestions: TriggeredSuggestion[]
  healthcheck: HealthcheckResult[]
  recommendations: TriggeredRecommendation[]
  faultCodes: Told<{ id: string; displayName: string }>[]
}>

type WipeMembers = Told<{
  wipeInfo: Told<{
    wipeSucceeded: boolean
    eSimWipeSucceeded: boolean
    /** Whether SIM and memory cards were taken out. */
    cardsRemovalValidation: boolean
  }>
}>

type TransferMembers = Told<{
  /** The phone at the other end. */
  secondaryDeviceInfo: TimelineDeviceInfo
  transferInfo: Told<{ dataTransfers: DataTransfer[] }>
}>

export type TroubleshootSession = SharedMembers & TroubleshootMembers
export type WipeSession = SharedMembers & WipeMembers
export type TransferSession = SharedMembers & TransferMembers

export type TimelineSessionDetails = Told<{
  id: string
  state: `${SessionStatus}`
  firstTime: string
  lastTime: string
  /** How far the clock of where it took place was ahead of UTC. */
  timezoneOffsetHours: number
  variant: string
  /** The first entry counts. */
  channel: string[]
  externalReference: string
  notifications: SentNotification[]
  channelDetails: Told<{
    repId: string
    storeId: string
    storeName: string
    address: TimelineAddress
    contact: TimelineContact
  }>
}>

/** A message that was sent about a session, or will be. */
export type SentNotification = Told<{
  type: 'EMAIL' | 'SMS' | 'SURVEY'
  deliveryTime: string
  deliveryStatus: 'UNKNOWN' | 'SENT' | 'SCHEDULED' | 'CANCELLED' | 'FAILED'
  deliveryStatusTime: string
  /** By this a scheduled message is cancelled. */
  delayedReference: string
}>

export type TimelineAddress = Told<{
  /** Line by line. */
  street: string[]
  city: string
  stateOrProvinceCode: string
  country: string
  postalCode: string
  residential: boolean
  comments: string
}>

export type TimelineContact = Told<{
  email: string
  firstName: string
  lastName: string
  workplaceName: string
  jobTitle: string
  phone: string
}>

export type AddressAndContact = Told<{ address: TimelineAddress; contact: TimelineContact }>

export type TimelineDeviceInfo = Told<{
  type: 'MobileDevice' | 'MSD' | 'TV'
  attributes: MobileDeviceAttributes
  deviceCode: string
}>

/** Of what is no phone, only the capacity and the picture are known. */
export type MobileDeviceAttributes = Told<{
  __typename: 'MobileDeviceAttributes' | 'MSDeviceAttributes'
  make: string
  model: string
  nickname: string
  os: 'Android' | 'iOS'
  osVersion: string
  capacityGB: number
  ramCapacity: unknown
  imageURL: string
  color: string
  sku: string
  tags: string[]
  sim: Told<{
    simSlot: string
    imsi: string
    serialNumber: string
    msisdn: string
    mobileNetwork: Told<{ carrier: string; carrierName: string; gid1: string; mcc: string; mnc: string }>
  }>[]
  standardIdentifiers: Told<{ imei: string; ecid: string; serialNumber: string; frameworkId: string }>
  clientMake: string
  clientModel: string
  sdCardPresent: boolean
  simCardPresent: boolean
}>

export type CategorySeverity = Told<{ id: string; severityLevel: `${TimelineSeverityLevel}` }>

export type TestResult = Told<{
  testId: string
  testReportingName: string
  categoryId: string
  finalResult: `${TimelineTestResult}`
  value: unknown
}>

export type ValidationResult = Told<{
  validationId: string
  validationReportingName: string
  result: `${ValidationOutcome}`
  value: unknown
}>

export type TriggeredSuggestion = Told<{
  id: string
  categoryId: string
  severity: `${TimelineSeverityLevel}`
  title: string
  body: string
  action: Told<{ id: string; performed: `${PerformedStatus}`; type: string }>[]
}>

export type TriggeredRecommendation = Told<{
  severity: `${TimelineSeverityLevel}`
  id: string
  actionPerformed: boolean
  value: unknown
  categoryId: string
}>

export type HealthcheckResult = Told<{
  testId: string
  categoryId: string
  value: unknown
  severity: `${TimelineSeverityLevel}`
  /** The chart as the health check showed it. */
  originalUI: Told<{ chart: TimelineChart }>
}>

export type TimelineChart = Told<{
  type: `${TimelineChartType}`
  labels: string[]
  /** As JSON text. */
  dataSetsStringified: string
  optionsStringified: string
}>

export type TimelineGrade = Told<{ code: string; displayName: string }>

export type EligibilityResults = Told<{
  summary: Told<{
    result: `${TimelineEligibility}`
    resultList: Told<{ categoryId: string; categoryText: string; itemId: string; itemText: string; result: string }>[]
    skipped: unknown
  }>
  validations: ValidationResult[]
  questions: QuestionAnswer[]
  tests: TestResult[]
  faultCodes: Told<{ id: string; displayName: string }>[]
  customerReference: string
}>

export type QuestionAnswer = Told<{
  questionId: string
  questionReportingName: string
  questionDisplayedText: string
  type: `${QuestionInputKind}`
  answer: Told<{
    answerId: string
    /** What the customer typed. */
    answerText: string
    answerDisplayedText: string
    answerReportingName: string
    /** Reports list answers by it, lowest first. */
    answerReportPriority: number
  }>
}>

export type TimelineOffer = Told<{
  type: `${QuoteKind}`
  referenceCode: string
  pricesByRedemptionType: PriceByRedemptionType[]
  currency: string
  expiry: string
  minimalGrade: TimelineGrade
  bonusQuote: Told<{
    bonusQuoteId: string
    bonusQuoteDisplayName: string
    type: 'PERCENT' | 'FIXED_SUM'
    value: number
    bonusPricesByRedemptionType: PriceByRedemptionType[]
  }>
  customData: unknown
  bonusPerOfferValue: unknown
}>

export type PriceByRedemptionType = Told<{ price: number; redemptionType: string }>

export type DataTransfer = Told<{
  __typename: string
  dataType: `${TimelineTransferContentType}`
  /** How many were moved, of how many there were. */
  totalTransferred: number
  available: number
  availableSize: number
  transferredSize: number
  state: `${TimelineTransferStatus}`
}>

export type RepairTicket = Told<{
  timestamp: string
  input: Told<{
    /** The code by which the repair is known. */
    qorRef: string
    complaints: Told<{ codes: string[]; text: string }>
    parcelInfo: Told<{ trackingId: string; pickupLocation: string; returnLocation: string }>
    deviceInfo: Told<{
      attributes: Told<{
        imei: string
        serial: string
        ecid: string
        make: string
        model: string
        subModelId: string
        type: unknown
      }>
      warrantyStatus: 'IN_WARRANTY' | 'OUT_OF_WARRANTY'
      grade: TimelineGrade
      state: 'WORKING' | 'DOA'
    }>
    storeInfo: Told<{ storeId: string; address: TimelineAddress; contact: TimelineContact }>
    customerInfo: AddressAndContact
    additionalContext: Told<{ key: string; value: string }>[]
  }>
  /** `partnerRef` is what the repair shop calls it. */
  output: Told<{ status: `${IntegrationStatus}`; partnerRef: string; errorMessage: string }>
}>

export type TimestampedNotification = Told<{ timestamp: string; notification: LogisticsNotification }>

/** What the repair shop told. */
export type LogisticsNotification = Told<{
  timestamp: string
  repairFinalStatus: 'REPAIRED' | 'UNREPAIRED' | 'RECYCLED'
  eventType: `${RepairNotificationType}`
  partnerRef: string
  qorRef: string
  repairQuotation: Told<{ amount: number; currency: string; description: string }>
  shipment: Told<{ date: string; trackingId: string }>
}>

export type ShippingInfo = Told<{
  input: Told<{
    payingAccount: Told<{ accountNumber: string }>
    packagingType: string
    pickupLocation: AddressAndContact
    dropOffLocation: AddressAndContact
    weightKg: number
    dimensions: Told<{ widthCm: number; lengthCm: number; heightCm: number }>
    pickupTime: string
    serviceType: string
    dropOffTime: string
    shipmentProvider: string
  }>
  output: Told<{
    status: `${IntegrationStatus}`
    errorMessage: string
    /** A PDF document as base64 text. */
    shippingLabel: string
    trackingId: string
    trackingIdType: unknown
  }>
}>
