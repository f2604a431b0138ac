import type { ConsentAnswer, SessionStatus, TimelineSeverityLevel } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { TimelineSession } from './timeline-session.ts'
import type { TimelineViewables } from './timeline-viewables.ts'

/** What the phone, or a phone that a store looks after, went through: a list of sessions, or one alone. */
export interface DeviceTimelineView {
  input: DeviceTimelineInput
  result: { action?: string | undefined; sessionId?: string | undefined }
  events: DeviceTimelineEvents
}

export interface DeviceTimelineEvents {
  shareSession: ShareSessionRequest
  /** The customer's answer to the price of a repair. */
  quoteAction: QuoteActionRequest
  /** The live transfer is on the screen. */
  realtimeUpdateVisible: boolean
  cancel: null
  restart: null
}

export interface QuoteActionRequest {
  action: ConsentAnswer
  /** The codes by which the app and the repair shop know the repair. */
  qorRef?: string | undefined
  partnerRef?: string | undefined
  sessionId?: string | undefined
  /** What the answer is to. */
  price: RepairPrice
}

export interface RepairPrice {
  amount?: number | null | undefined
  currency?: string | null | undefined
}

export interface DeviceTimelineInput extends TimelineLook {
  timeline?: TimelineSession[] | undefined
  /** What takes the place of the same in `timelineViewables` for one of several sessions, by its id. */
  sessionViewables?: Partial<Record<string, TimelineViewables>> | undefined
  /** In place of a history that has no session, or can't be read. */
  noTimeline?: { title: string; description: string; icon?: IconDescriptor | undefined } | undefined
  sessionsPerPage?: number | undefined
  /** Lists what the sessions hold without panels to open. */
  disableAccordion?: boolean | undefined
  /** Shows the way on in small windows too. */
  forceShowContinueButton?: boolean | undefined
  hideDeviceImage?: boolean | undefined
  showReferenceId?: boolean | undefined
  showWayBillNumber?: boolean | undefined
  /** Shows the buttons of a session also where it stands alone. */
  showReportOptionsOnDevice?: boolean | undefined
  testOptions?: { caption: string; action: string }[] | undefined
  /** As the flow knows it, for a history that does not tell it. */
  imei?: string | undefined
}

/** What the history and the sections of its sessions are drawn with. */
export interface TimelineLook {
  timelineViewables?: TimelineViewables | undefined
  strings: TimelineStrings
  icons: TimelineIcons
  /** Only the newest session, open and without anything around it. */
  minimalView?: boolean | undefined
  /** The buttons that share a session, by the section that shows them; `report` stands for the whole session. */
  reportOptions?: Partial<Record<string, TimelineReportOption[]>> | undefined
  channels?: unknown[] | undefined
  /** The session is a repair that the customer follows. */
  isRepairStatus?: boolean | undefined
  hidePaymentQuote?: boolean | undefined
  hideRegenerateWaybillButton?: boolean | undefined
  expandedTestAccordion?: boolean | undefined
  showDeviceInfoBlock?: boolean | undefined
  /** Tests that tell something and can't fail. */
  infoTestsIds?: string[] | undefined
  realtimeUpdate?: { transfer?: TransferRealtimeUpdate | undefined } | undefined
}

export interface TimelineReportOption {
  id?: string | undefined
  /** What is done with the report, such as "sendEmail" or "print". */
  action?: string | undefined
  caption?: string | undefined
  templateId?: string | undefined
  templateMapping?: ReportTemplateParameters | undefined
  sendEmailType?: string | undefined
  useTimelineContext?: boolean | undefined
  /** Its report is being made. */
  disableReportOption?: boolean | undefined
}

export interface ReportTemplateParameters {
  /** Sends the report after a while. */
  delay?: { useDelay?: boolean | undefined; time?: Partial<Record<string, number>> | undefined } | undefined
  messagingParameters?: Partial<Record<string, unknown>> | undefined
}

/** Asks for the report of a session. A sender leaves out what it does not have. */
export interface ShareSessionRequest {
  /** Of the session. */
  id?: string | undefined
  action?: string | undefined
  /** The button. */
  actionId?: string | undefined
  templateId?: string | undefined
  parameters?: Partial<Record<string, unknown>> | undefined
  messagingParamsObject?: Partial<Record<string, unknown>> | undefined
  delay?: Partial<Record<string, number>> | undefined
}

/** How a transfer is getting on, and what came of it. */
export interface TransferRealtimeUpdate {
  summary?:
    | {
        role: 'source' | 'target'
        destination: string
        dataSent: string
        avgSpeed: string
        totalTime: string
        /** What has come of them is not yet in the address book. */
        contactsLeft?: { title: string; description: string } | undefined
      }
    | undefined
  inProgress?:
    | {
        title: string
        timeIndication?: string | undefined
        /** In percent. */
        progress: number
        sizeProgress: string
        transferSpeed: number
        transferUnits: string
        currentFile: string
        hideCancelButton?: boolean | undefined
      }
    | undefined
}

/** What stands beside results. */
export interface ResultIndicationIcons {
  testPassed?: IconDescriptor | undefined
  testFailed?: IconDescriptor | undefined
  testInProgress?: IconDescriptor | undefined
  testAborted?: IconDescriptor | undefined
  testSkipped?: IconDescriptor | undefined
  testNA?: IconDescriptor | undefined
  testNotSupported?: IconDescriptor | undefined
  testInfo?: IconDescriptor | undefined
}

export interface TimelineIcons {
  resultIndication?: ResultIndicationIcons | undefined
  suggestionIndication?: { performed?: IconDescriptor; not_performed?: IconDescriptor } | undefined
  logisticsNotification?: IconDescriptor | undefined
  additionalCost?: IconDescriptor | undefined
  copy?: IconDescriptor | undefined
  gradeResolutionIcon?: IconDescriptor | undefined
  gradeIcon?: IconDescriptor | undefined
  authorizationIcon?: IconDescriptor | undefined
  gradeNoteIcon?: IconDescriptor | undefined
}

/** The captions of a phone's facts, in the order and nesting of the facts. */
export interface DeviceInfoCaptions {
  title: string
  caption: {
    make: string
    model: string
    nickname: string
    capacityGB: string
    standardIdentifiers: { imei: string }
    sim: { mobileNetwork: { carrier: string } }
  }
}

export interface TimelineStrings {
  title: string
  subtitle: string
  done_button_caption: string
  acceptButtonCaption: string
  regenerateWayBillButtonCaption: string
  denyButtonCaption: string
  restartButtonCaption: string
  /** With places for how many tests there are, and how many failed and passed. */
  passedTestDescription: string
  passedTestsDescription: string
  deviceInfo: DeviceInfoCaptions
  severity: Record<`${TimelineSeverityLevel}`, string>
  /** By `TestOutcome`. */
  test: { resultCaption: Partial<Record<number, string>>; valueCaption: string }
  sort: {
    caption: string
    byDateCaption: string
    byTransactionCaption: string
    byLabNameCaption: string
    byStatusCaption: string
  }
  sessionStateCaption: Record<`${SessionStatus}`, string>
  transfer: Record<
    | 'successTitle'
    | 'deviceSourceCaption'
    | 'deviceTargetCaption'
    | 'failureTitle'
    | 'transferredItemsTitle'
    | 'resume'
    | 'totalTime'
    | 'destination'
    | 'source'
    | 'dataSent'
    | 'dataReceived'
    | 'cancel'
    | 'avgSpeed'
    | 'partialTitle'
    | 'cancelTitle',
    string
  >
  flash?:
    | Record<
        | 'devicePrefix'
        | 'deviceTitle'
        | 'resultTitle'
        | 'softwarePrefix'
        | 'softwareTitle'
        | 'failureResult'
        | 'successResult',
        string
      >
    | undefined
  wayBillTitle: string
  referenceIdTitle: string
  tradeIn?:
    | {
        captions?: { expiry: string; finalOffer: string; sku: string; referenceCode: string } | undefined
      }
    | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DeviceTimeline: DeviceTimelineView
  }
}
