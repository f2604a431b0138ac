import type { TimelineSectionKind } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

type Icon = IconDescriptor | undefined
type ByName<Value> = Partial<Record<string, Value>>

/** Names of sessions: a text for a kind, or a text for each of its variants. */
export type FriendlyNames = ByName<string | ByName<string>>

/** A value's name, with an icon beside it. */
export interface NamedFact {
  caption?: string | undefined
  description?: string | undefined
  icon?: Icon
  /** As for the rows of reports. */
  severity?: string | undefined
  statusIndication?: string | IconDescriptor | undefined
}

/**
 * How sessions of a device's history are shown: their names, captions and icons, by what a session holds. Reports and the
 * history itself read it. Whatever it lacks is not drawn; lists are in the order in which they are shown.
 */
export interface TimelineViewables {
  /** The pattern of dates. With a blank in it, the pattern of the time comes first. */
  dateFormat?: string | undefined
  sessionFriendlyName?: FriendlyNames | undefined
  descriptionFriendlyName?: FriendlyNames | undefined
  sectionFriendlyName?: ByName<string> | undefined
  /** Names of sections, under "RepairReturn". */
  sectionsFiltering?: { include?: ByName<string[]> | undefined; exclude?: ByName<string[]> | undefined } | undefined
  sectionsOrder?: { [Kind in `${TimelineSectionKind}`]?: number | undefined } | undefined
  sectionsState?: { [Kind in `${TimelineSectionKind}`]?: 'expanded' | 'collapsed' | undefined } | undefined
  categories?: ViewableCategory[] | undefined
  tests?: ViewableTest[] | undefined
  suggestions?: ViewableSuggestion[] | undefined
  healthcheck?: ViewableHealthcheck | undefined
  eligibility?: ViewableEligibility | undefined
  transfer?: ViewableTransfer | undefined
  wipe?: ViewableWipe | undefined
  customerInformation?:
    | (Titled & { name: NamedFact; email: NamedFact; msisdn: NamedFact; address: NamedFact })
    | undefined
  storeLocatorInformation?:
    | (Titled & {
        storeName: NamedFact
        storeId: NamedFact
        address: NamedFact
        email: NamedFact
        msisdn: NamedFact
      })
    | undefined
  repairTicketInformation?:
    | (Titled & {
        /** Which reference of the repair is shown: one for all channels, or by channel. */
        referenceNumber: NamedFact & { useRefKey?: string | ByName<string> | undefined }
        serviceTicketNumber: NamedFact & { isHidden?: boolean | undefined }
        status: NamedFact
        logisticsStatus: NamedFact
        /** How a repair stands whose phone is not on its way home yet, in place of the state of its session. */
        inRepair?: string | undefined
        /** What a repair begins with of which there is no news yet, and what it adds where the parcel is booked, too. */
        ordered?: string | undefined
        parcelBooked?: string | undefined
      })
    | undefined
  shippingInformation?:
    | (Titled & {
        dropOffLocation: NamedFact
        serviceType: NamedFact
        pickupLocation: NamedFact
        shipmentProvider: NamedFact
        trackingId: NamedFact
        shipmentStatus: NamedFact
        shippingLabel?: Icon
      })
    | undefined
  warrantyInformation?:
    | (Titled & {
        inWarrantyCaption: string
        outWarrantyReasonCaption: string
        inWarrantyResult: {
          inWarranty: string
          outWarranty: string
          working: string
          nonWorking: string
          outWarrantyReason?: string | undefined
        }
        warrantyIcon?: Icon
      })
    | undefined
  submissionOption?:
    | (Titled & {
        captions: ByName<string>
        submissionOptionIcon?: Icon
        submissionOptionCaption: string
      })
    | undefined
  logisticsNotificationsUpdate?:
    | {
        captions: ByName<string>
        quote?:
          | {
              title: string
              description: string
              minimalDescription: string
              eventType: string
              isAnswered: boolean
              /** Which of the notifications has it, from 0. */
              place: number
            }
          | undefined
      }
    | undefined
  grade?:
    | {
        sectionTitle?: string | undefined
        gradeResolutionCaption?: string | undefined
        gradeCaption?: string | undefined
        authorizationNumberCaption?: string | undefined
        /** The resolution, the grade and the authorisation. */
        gradeResolutions?: string[] | undefined
        gradeNote?: string | undefined
      }
    | undefined
}

interface Titled {
  title: string
  description: string
}

export interface ViewableCategory {
  id: string
  title: string
  description?: string | undefined
  categoryIcon?: Icon
}

export interface ViewableTest {
  id: string
  title: string
  description: string
  type: 'interactive' | 'auto'
  /** In seconds. */
  estimatedTime?: number | undefined
  interactionType: string
  icon: IconDescriptor
  /** Take the place of the usual captions of results. */
  testFailCaption?: string | undefined
  testSuccessCaption?: string | undefined
}

export interface ViewableSuggestion {
  id: string
  icon?: Icon
  strings: { title: string; body: string; performed_caption: string; not_performed_caption: string }
}

export interface ViewableHealthcheck {
  /** `type` is the kind of part it stands for: "Details", "Gauges" or a chart. */
  entries: { id: string; caption: string; icon?: Icon; type: string }[]
  recommendations: {
    id: string
    icon?: Icon
    /** `severity` is a `Severity`. */
    severities: { severity: number; title: string; body: string }[]
  }[]
  description: string
}

export interface ViewableEligibility extends Titled {
  dateFormat?: string | undefined
  hideQuestionResultIcons: boolean
  icons?: ByName<IconDescriptor> | undefined
  summary: { caption: { eligible: string; ineligible: string; checked: string } }
  questions: {
    id: string
    questionTitle: string
    additionalTextCation: string
    questionResults: { id: string; caption: string; result?: string | undefined }[]
  }[]
  tests: { id: string; title: string; description: string; interactionType: string }[]
  validations: { id: string; validationTitle: string; validationType?: string | undefined }[]
  captions: {
    referenceCodeSectionTitle: string
    referenceCodeSectionDescription: string
    referenceCodeCaption: string
  }
}

export interface ViewableTransfer extends Titled {
  /** By type of content, and `success` and `failure`. */
  icons: ByName<IconDescriptor>
  caption: {
    resultSuccess: string
    resultFailure: string
    total: string
    available: string
    selected: string
    notAvailable: string
    dataTypes: ByName<string>
  }
  dataTypes: { type: string; name: NamedFact; description: NamedFact; icon?: Icon }[]
  transferInfo: Record<'title' | 'averageSpeed' | 'dataSent' | 'totalTime', NamedFact>
  sourceDevice: { name: NamedFact }
  targetDevice: { name: NamedFact }
}

export interface ViewableWipe extends Titled {
  deviceInfoSectionCaption: string
  sessionInfoSectionCaption: string
  caption: {
    certified: string
    result: { success: string; failure: string }
    wipeIdKey: string
    wipeDateKey: string
    wipeLevelKey: string
    wipeLevel: string
    wipeDescription: string
    wipeLocation: string
    wipeDescriptionSessionInfoKey: string
    wipeLocationSessionInfoKey: string
    esimWipeStatusKey: string
    esimWipeStatus: string
  }
  icon: { certificationIcon?: Icon; resultIcon: { success?: Icon; failure?: Icon } }
}
