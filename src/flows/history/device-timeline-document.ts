import { array, type InferOutput, number, object, optional, picklist, record, string, union, unknown } from 'valibot'
import { documentContract } from '#shared'
import { atLeastOne, captions, configurationDomainNames, flag, iconDescriptor, text } from '../toolkit/index.ts'

const icon = optional(iconDescriptor)
const icons = optional(record(string(), iconDescriptor), {})

/** The icons of what sessions hold. Reports have their own. */
export const contentIcons = {
  wipe: optional(
    object({
      certified: icon,
      // Some documents spell it so.
      result: optional(object({ sucess: icon, success: icon, failure: icon }), {}),
    }),
    {},
  ),
  transfer: icons,
  warranty: optional(object({ icon }), {}),
  flash: icons,
  eligibility: icons,
  shippingInformation: icons,
  repairTicketInformation: icons,
  costumerInfo: icons,
}

const reportOption = object({
  id: text,
  /** What is done with the report, such as "sendEmail". */
  action: text,
  caption: text,
  templateId: text,
  templateParameters: optional(
    object({
      delay: optional(object({ useDelay: flag, time: optional(record(string(), number())) })),
      messagingParameters: optional(record(string(), unknown())),
    }),
  ),
  sendEmailType: optional(picklist(['auto', 'manual'])),
  useTimelineContext: flag,
})

/** What a variant of the history has of its own. */
const journeyOverrides = object({
  overrideStrings: optional(captions),
  /** In milliseconds: how long to wait for a session that is about to end, and how often to look. */
  lastSessionCompletionTimeout: optional(object({ timeout: optional(number()), interval: optional(number()) })),
  exitOnEmptyTimeline: flag,
  /** The step of the home screen's progress bar. */
  progressBarStepId: text,
  disableAccordion: flag,
  forceShowContinueButton: flag,
  isRepairStatus: flag,
  hidePaymentQuote: flag,
  hideRegenerateWaybillButton: flag,
  expandedTestAccordion: flag,
  testOptions: optional(array(object({ caption: text, action: string() }))),
  showWayBillNumber: flag,
  showReferenceId: flag,
  showDeviceInfoBlock: flag,
  showReportOptionsOnDevice: flag,
  infoTestsIds: optional(array(string())),
  // Names of sections, for reports as well.
  sectionsToHide: optional(array(string())),
  sectionsToPresent: optional(array(string())),
})

const timelineSections = object({
  sectionsOrder: optional(record(string(), number())),
  sectionsState: optional(record(string(), picklist(['expanded', 'collapsed']))),
  repairTicket: optional(
    object({
      /** "qorRef" or "partnerRef", for all channels or by channel. */
      referenceNumber: optional(object({ useRefKey: optional(union([string(), record(string(), string())])) }), {}),
      serviceTicketNumber: optional(object({ isHidden: flag }), {}),
    }),
    {},
  ),
  /** The ways to hand in a phone, by id. */
  submissionOptions: optional(record(string(), object({ caption: text })), {}),
})

/** How a device's history is shown. */
export const deviceTimelineDocument = documentContract(
  configurationDomainNames.deviceTimeline,
  object({
    strings: optional(captions, {}),
    variants: optional(
      array(object({ id: string(), title: text, journeyOverrides: optional(journeyOverrides, {}) })),
      [],
    ),
    /** What phones are found by: "IMEI", "MSISDN", "Serial" and "frameworkId", unless it names fewer. */
    deviceIdentifiersFilteringOptions: optional(array(string())),
    icons: optional(
      object({
        ...contentIcons,
        noTimelineViewIcon: icon,
        resultIndication: icons,
        suggestionIndication: optional(object({ performed: icon, notPerformed: icon }), {}),
        logisticsNotification: icon,
        additionalCost: icon,
        copy: icon,
        submissionOption: optional(object({ icon }), {}),
      }),
      {},
    ),
    reportOptions: optional(record(string(), array(reportOption))),
    channels: optional(array(unknown())),
    sessionsPerPage: optional(atLeastOne),
    forceShowContinueButton: flag,
    hideDeviceImage: flag,
    timelineSections: optional(timelineSections, {}),
    /** Names of sections, and in `descriptions` what there is to say about sessions by channel or variant. */
    sections: optional(record(string(), unknown()), {}),
    /** Names of sessions by kind; those of "Troubleshoot" by variant. */
    sessions: optional(record(string(), unknown()), {}),
  }),
)

export type DeviceTimelineConfiguration = InferOutput<typeof deviceTimelineDocument.schema>
export type TimelineVariant = DeviceTimelineConfiguration['variants'][number]
