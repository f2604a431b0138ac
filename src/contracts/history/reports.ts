import type { TimelineSeverityLevel } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { ResultIndicationIcons } from './device-timeline.ts'
import type { TimelineSession } from './timeline-session.ts'
import type { TimelineViewables } from './timeline-viewables.ts'

/** Draws a session as a report: for paper, or as a mail. Unless it is to stay on the screen, it answers with the document. */
export interface ShareableReportView {
  input: ShareableReportInput
  result: RenderedReport
  events: { close: RenderedReport }
}

export interface RenderedReport {
  reportHtml?: string | undefined
  reportPdf?: string | undefined
}

export interface ShareableReportInput {
  /** The first is the reported one. */
  timeline: TimelineSession[]
  timelineViewables: TimelineViewables
  strings: ReportStrings
  icons: ReportIcons
  /** "SessionReport" is for paper, any other is a mail. */
  templateName?: string | undefined
  /** Stays on the screen. */
  presentEmail?: boolean | undefined
  /** The host app makes a PDF document of the page. */
  renderPdf?: boolean | undefined
  /** Colours for paper, over those of the theme. */
  customPalette?: Record<string, unknown> | undefined
  /** A mail that begins with how the categories are doing. */
  isPreset?: boolean | undefined
  showHealthcheck?: boolean | undefined
  showConclusion?: boolean | undefined
  showSummary?: boolean | undefined
  hideCarrier?: boolean | undefined
  /** The session found something critical. */
  badConclusion?: boolean | undefined
  forceShowStoreId?: boolean | undefined
  /** The answers that sections show, by the names of the sections. */
  reportQuestionsIds?: Partial<Record<string, ReportQuestion[]>> | undefined
  nextStepsCards?: NextStepsCard[] | undefined
  isReportRepair?: boolean | undefined
  // For templates of carriers.
  images?: Partial<Record<'logo' | 'profileIcon' | 'introImage' | 'arrowIcon', string>> | undefined
  links?:
    | Partial<Record<'home' | 'profile' | 'learnMoreAbout' | 'arrowLink' | 'viewEmailInBrowser', string>>
    | undefined
  socialNetworks?: { url: string; icon: string }[] | undefined
}

export interface ReportQuestion {
  id: string
  order?: number | string | undefined
}

export interface NextStepsCard {
  text: string
  /** Whether the answers of the customer ask for this step. */
  condition: boolean
  icon?: IconDescriptor | undefined
}

export interface ReportIcons {
  logo?: IconDescriptor | undefined
  resultIndication?: ResultIndicationIcons | undefined
  /** By `Severity`. The last also stands for what has none. */
  severityIcons?: IconDescriptor[] | undefined
  categoryIcons?: Partial<Record<string, IconDescriptor>> | undefined
  suggestionIcons?:
    | {
        suggestionIcon?: IconDescriptor | undefined
        performedIcon?: IconDescriptor | undefined
        notPerformedIcon?: IconDescriptor | undefined
        warningsIcon?: IconDescriptor | undefined
        suggestionsIcon?: IconDescriptor | undefined
      }
    | undefined
  summaryConclusionIcon?: IconDescriptor | undefined
  footerDecoration?: IconDescriptor | undefined
  footerIcon?: IconDescriptor | undefined
  accountReviewIcon?: IconDescriptor | undefined
}

/** A text that may be missing, as most may. */
type Text = string | undefined

export interface ReportStrings {
  title: string
  subtitle: string
  about?: { title?: Text; description?: Text } | undefined
  intro?: { button?: Text; lines: string[] } | undefined
  footer?: { copyright?: Text; lines: string[]; viewInBrowser?: Text } | undefined
  footer_message: string
  personal_note_title: string
  personal_note_body: string
  diagnostics_section_title: string
  diagnostics_section_subtitle: string
  colorLegendSection?: { title?: Text; colors: { color: string; caption: string }[] } | undefined
  beforeLabel: string
  afterLabel: string
  optimizationsSectionTitle?: Text
  operatorNotes: { title?: Text; body?: Text }[]
  diagnosticsInfo: {
    totalFailedCaption?: Text
    totalPassedCaption: string
    totalRecommendationsCaption: string
    totalSkippedCaption: string
    totalSuggestionsCaption: string
    totalTestsCaption: string
    totalWarningsCaption: string
    totalSummaryConclusionCaption: string
    totalSummaryConclusionValueCritical: string
    totalSummaryConclusionValueMinor: string
  }
  deviceInfo: {
    title: string
    caption: {
      make: string
      model: string
      nickname: string
      capacityGB: string
      ramCapacity: string
      osVersion: string
      standardIdentifiers: { imei: string; serialNumber?: Text }
      sim: { mobileNetwork: { carrier: string } }
      color?: Text
    }
  }
  severity: Record<`${TimelineSeverityLevel}`, string>
  /** By `TestOutcome`. */
  test: { resultCaption: Partial<Record<number, string>>; valueCaption: string }
  staticReportBodyHtml?: Text
  // Of repairs.
  next_steps_section_title?: Text
  account_review_section_title?: Text
  account_review_section_subtitle?: Text
  sessionInfo?:
    | {
        customerComplaint: string
        repObservation: string
        referenceCode: string
        sessionDate: string
        sessionInfoSectionTitle?: Text
      }
    | undefined
  /** What answers mean for the customer, by question and answer: "screen_cracked". */
  dynamicStrings?: Partial<Record<string, string>> | undefined
}

/** Shows a document and has it printed. It ends once that is done, or the customer does without. */
export interface PrintDocumentView {
  input: {
    /** A whole document. Its scripts don't run. */
    html: string
    /** How long it is shown before it is printed by itself, in seconds. Without a time the customer starts that. */
    previewTimeSeconds?: number | undefined
    fileName?: string | undefined
    strings: { dialogMessage: string; dismissButtonCaption: string; openButtonCaption: string }
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ShareableReport: ShareableReportView
    PrintDocument: PrintDocumentView
  }
}
