/** The history of devices as the service defines it. */
export const sessionSchema = `
  scalar Anything
  scalar GetTimelineSessionsInput
  scalar GetSpecificSessionsInput

  type Query {
    getTimelineSessions(input: GetTimelineSessionsInput!): Sessions
    getDiagnosticsSessions(input: GetSpecificSessionsInput!): DiagnosticsSessions
    getEligibilitySessions(input: GetSpecificSessionsInput!): EligibilitySessions
    getFlashSessions(input: GetSpecificSessionsInput!): FlashSessions
    getHealthcheckSessions(input: GetSpecificSessionsInput!): HealthcheckSessions
    getRepairReturnSessions(input: GetSpecificSessionsInput!): RepairReturnSessions
    getTradeinSessions(input: GetSpecificSessionsInput!): TradeinSessions
    getTransferSessions(input: GetSpecificSessionsInput!): TransferSessions
    getTroubleshootSessions(input: GetSpecificSessionsInput!): TroubleshootSessions
    getWipeSessions(input: GetSpecificSessionsInput!): WipeSessions
  }
  type Sessions { status: String sessions: [TimelineSession!] }
  type DiagnosticsSessions { status: String sessions: [SessionDiagnostics!] }
  type EligibilitySessions { status: String sessions: [SessionEligibility!] }
  type FlashSessions { status: String sessions: [SessionFlash!] }
  type HealthcheckSessions { status: String sessions: [SessionHealthcheck!] }
  type RepairReturnSessions { status: String sessions: [SessionRepairReturn!] }
  type TradeinSessions { status: String sessions: [SessionTradein!] }
  type TransferSessions { status: String sessions: [SessionTransfer!] }
  type TroubleshootSessions { status: String sessions: [SessionTroubleshoot!] }
  type WipeSessions { status: String sessions: [SessionWipe!] }

  interface TimelineSession { sessionInfo: TimelineSessionDetails customerInfo: AddressAndContact deviceInfo: DeviceInfo }
  type TimelineSessionDetails {
    id: String
    state: String
    firstTime: String
    lastTime: String
    timezoneOffsetHours: Float
    variant: String
    channel: [String!]
    externalReference: String
    notifications: [SentNotification!]
    channelDetails: ChannelDetails
  }
  type SentNotification {
    type: String
    deliveryTime: String
    deliveryStatus: String
    deliveryStatusTime: String
    delayedReference: String
  }
  type ChannelDetails { repId: String storeId: String storeName: String address: Address contact: Contact }
  type AddressAndContact { address: Address contact: Contact }
  type Address {
    street: [String!]
    city: String
    stateOrProvinceCode: String
    country: String
    postalCode: String
    residential: Boolean
    comments: String
  }
  type Contact {
    email: String
    firstName: String
    lastName: String
    workplaceName: String
    jobTitle: String
    phone: String
  }

  type DeviceInfo { type: String attributes: DeviceAttributes deviceCode: String }
  union DeviceAttributes = MobileDeviceAttributes | MSDeviceAttributes
  type MSDeviceAttributes { capacityGB: Float imageURL: String }
  type MobileDeviceAttributes {
    make: String
    model: String
    nickname: String
    os: String
    osVersion: String
    capacityGB: Float
    ramCapacity: Anything
    imageURL: String
    color: String
    sku: String
    tags: [String!]
    sim: [Sim!]
    standardIdentifiers: StandardIdentifiers
    clientMake: String
    clientModel: String
    sdCardPresent: Boolean
    simCardPresent: Boolean
  }
  type Sim { simSlot: String imsi: String serialNumber: String msisdn: String mobileNetwork: MobileNetwork }
  type MobileNetwork { carrier: String carrierName: String gid1: String mcc: String mnc: String }
  type StandardIdentifiers { imei: String ecid: String serialNumber: String frameworkId: String }

  type CategorySeverity { id: String severityLevel: String }
  type Code { id: String displayName: String }
  type Grade { code: String displayName: String }
  type TestResult {
    testId: String
    testReportingName: String
    categoryId: String
    finalResult: String
    value: Anything
  }
  type ValidationResult { validationId: String validationReportingName: String result: String value: Anything }
  type Suggestion {
    id: String
    categoryId: String
    severity: String
    title: String
    body: String
    action: [SuggestionAction!]
  }
  type SuggestionAction { id: String performed: String type: String }
  type Recommendation { severity: String id: String actionPerformed: Boolean value: Anything categoryId: String }
  type HealthcheckResult {
    testId: String
    categoryId: String
    value: Anything
    severity: String
    originalUI: OriginalUI
  }
  type OriginalUI { chart: Chart }
  type Chart { dataSetsStringified: String labels: [String!] type: String optionsStringified: String }

  type EligibilityResults {
    summary: EligibilitySummary
    validations: [ValidationResult!]
    questions: [Question!]
    tests: [TestResult!]
    faultCodes: [Code!]
    customerReference: String
  }
  type EligibilitySummary { result: String resultList: [EligibilityItem!] skipped: Anything }
  type EligibilityItem { categoryId: String categoryText: String itemId: String itemText: String result: String }
  type Question {
    questionId: String
    questionReportingName: String
    questionDisplayedText: String
    type: String
    answer: Answer
  }
  type Answer {
    answerId: String
    answerText: String
    answerDisplayedText: String
    answerReportingName: String
    answerReportPriority: Float
  }

  type SessionDiagnostics implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    diagnosticsCategories: [CategorySeverity!]
    testResults: [TestResult!]
    suggestions: [Suggestion!]
    faultCodes: [Code!]
    grading: Anything
  }
  type SessionHealthcheck implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    categories: [CategorySeverity!]
    healthcheck: [HealthcheckResult!]
    recommendations: [Recommendation!]
  }
  type SessionTroubleshoot implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    skippedDiagnostics: Anything
    diagnosticsCategories: [CategorySeverity!]
    testResults: [TestResult!]
    suggestions: [Suggestion!]
    healthcheck: [HealthcheckResult!]
    recommendations: [Recommendation!]
    faultCodes: [Code!]
  }
  type SessionWipe implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    wipeInfo: WipeInfo
  }
  type WipeInfo { wipeSucceeded: Boolean eSimWipeSucceeded: Boolean cardsRemovalValidation: Boolean }
  type SessionTransfer implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    secondaryDeviceInfo: DeviceInfo
    transferInfo: TransferInfo
  }
  type TransferInfo { dataTransfers: [DataTransfer!] }
  type DataTransfer {
    dataType: String
    totalTransferred: Float
    available: Float
    availableSize: Float
    transferredSize: Float
    state: String
  }
  type SessionFlash implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    flashInfo: FlashInfo
    preconditions: [ValidationResult!]
  }
  type FlashInfo { deviceMode: String durationSec: Float postOsVersion: String preOsVersion: String romId: String }
  type SessionEligibility implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    eligibility: EligibilityResults
  }
  ${['EvaluateDevice', 'Mobile', 'Issue', 'Explore']
    .map(
      kind => `type Session${kind} implements TimelineSession {
        sessionInfo: TimelineSessionDetails
        customerInfo: AddressAndContact
        deviceInfo: DeviceInfo
      }`,
    )
    .join('\n')}

  type SessionTradein implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    questions: [Question!]
    testResults: [TestResult!]
    validationResults: [ValidationResult!]
    latestOffer: [Offer!]
    grade: Grade
    eligibilitySession: SessionEligibility
    saleNotifications: [SaleNotification!]
    wipe: SessionWipe
    transfer: SessionTransfer
  }
  type Offer {
    type: String
    referenceCode: String
    pricesByRedemptionType: [Price!]
    currency: String
    expiry: String
    minimalGrade: Grade
    bonusQuote: BonusQuote
    customData: Anything
    bonusPerOfferValue: Anything
  }
  type Price { price: Float redemptionType: String }
  type BonusQuote {
    bonusQuoteId: String
    bonusQuoteDisplayName: String
    type: String
    value: Float
    bonusPricesByRedemptionType: [Price!]
  }
  type SaleNotification { input: SaleInput output: SaleOutput }
  type SaleInput { referenceCode: String partnerRef: String salePrice: Float repId: String }
  type SaleOutput { status: String bonusQuoteId: String remainingBonusQuantity: Float }

  type SessionRepairReturn implements TimelineSession {
    sessionInfo: TimelineSessionDetails
    customerInfo: AddressAndContact
    deviceInfo: DeviceInfo
    wipe: SessionWipe
    transfer: SessionTransfer
    troubleshoot: SessionTroubleshoot
    eligibility: EligibilityResults
    repairTicket: RepairTicket
    storeLocatorInfo: StoreLocatorInfo
    logisticsNotificationUpdates: LogisticsNotificationUpdates
    shippingInfo: ShippingInfo
    submissionOption: SubmissionOption
    warranty: Warranty
  }
  type RepairTicket { timestamp: String input: RepairTicketInput output: RepairTicketOutput }
  type RepairTicketInput {
    qorRef: String
    complaints: Complaints
    parcelInfo: ParcelInfo
    deviceInfo: RepairDeviceInfo
    storeInfo: StoreInfo
    customerInfo: AddressAndContact
    additionalContext: [KeyAndValue!]
  }
  type Complaints { codes: [String!] text: String }
  type ParcelInfo { trackingId: String pickupLocation: String returnLocation: String }
  type RepairDeviceInfo { attributes: RepairDeviceAttributes warrantyStatus: String grade: Grade state: String }
  type RepairDeviceAttributes {
    imei: String
    serial: String
    ecid: String
    make: String
    model: String
    subModelId: String
    type: Anything
  }
  type StoreInfo { storeId: String address: Address contact: Contact }
  type KeyAndValue { key: String value: String }
  type RepairTicketOutput { status: String partnerRef: String errorMessage: String }
  type StoreLocatorInfo { address: String storeId: String }
  type LogisticsNotificationUpdates {
    status: Anything
    notificationsWithTimestamps: [NotificationWithTimestamp!]
  }
  type NotificationWithTimestamp { timestamp: String notification: LogisticsNotification }
  type LogisticsNotification {
    timestamp: String
    repairFinalStatus: String
    eventType: String
    partnerRef: String
    qorRef: String
    repairQuotation: RepairQuotation
    shipment: SentShipment
  }
  type RepairQuotation { amount: Float currency: String description: String }
  type SentShipment { date: String trackingId: String }
  type ShippingInfo { input: ShipmentInput output: ShipmentOutput }
  type ShipmentInput {
    payingAccount: PayingAccount
    packagingType: String
    pickupLocation: AddressAndContact
    dropOffLocation: AddressAndContact
    weightKg: Float
    dimensions: Dimensions
    pickupTime: String
    serviceType: String
    dropOffTime: String
    shipmentProvider: String
  }
  type PayingAccount { accountNumber: String }
  type Dimensions { widthCm: Float lengthCm: Float heightCm: Float }
  type ShipmentOutput {
    status: String
    errorMessage: String
    shippingLabel: String
    trackingId: String
    trackingIdType: Anything
  }
  type SubmissionOption { submissionOptionId: String reportingName: String }
  type Warranty {
    inWarranty: Boolean
    outOfWarrantyReasonId: String
    outOfWarrantyReasonText: String
    deviceStateByEligibilityResult: Boolean
  }
`
