import type { ActionState, DownloadState, MessageSeverity, OperationResult } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** A button under a step of the journey. */
export interface StepAction {
  id: string
  caption?: string | undefined
  variant?: 'contained' | 'outlined' | 'text' | undefined
  state?: ActionState | undefined
}

/** Something that the clerk should know, beside what the page is about. */
export interface StepNotice {
  severity?: `${MessageSeverity}` | undefined
  variant?: 'standard' | 'outlined' | 'filled' | undefined
  /** False leaves it without one. */
  icon?: IconDescriptor | false | undefined
  title?: string | undefined
  description?: string | undefined
}

/** A line that says whether something holds. */
export interface StepResult {
  id?: string | undefined
  icon?: IconDescriptor | undefined
  title?: string | undefined
  severity?: `${MessageSeverity}` | undefined
  noActionRequired?: boolean | undefined
}

/** What else the clerk chooses from the systems that the store's computer has or gets. */
export interface RomSelectionView {
  input: {
    strings: {
      title: string
      subtitle?: string
      body?: string
      freeSpace?: string
      largeFilesWarning?: string
      /** Shows the rows with whatever value. */
      selectAll?: string
    }
    table: { head: RomColumn[]; body: RomRow[] }
    /** Is selected at first. */
    selectedRowId?: string | undefined
    actions?: StepAction[] | undefined
    icons?: { filterIcon?: IconDescriptor | undefined } | undefined
    /** Explains why a file could not be had. */
    errorPrompt?: {
      title: string
      showCloseButton?: boolean
      options: { id: string; caption: string; level?: string }[]
      icon?: IconDescriptor
    }
  }
  /** The row is empty while none is selected. */
  result: { actionId: string; rowId: string }
  events: object
}

export interface RomColumn {
  /** One of `RomField`. */
  id: string
  label?: string | undefined
  hasFilter?: boolean | undefined
}

export interface RomRow {
  id: string
  cols: { id: string; value?: string | number | undefined }[]
  rowState?: `${DownloadState}` | undefined
  errorState?: { code: string | number; description?: string } | undefined
}

/** What must hold before a phone gets its system anew. The lines turn as the phone does. */
export interface PreconditionsView {
  input: {
    strings: { title: string; subTitle?: string | undefined; back?: string | undefined }
    resultList?: StepResult[]
    alerts?: StepNotice[] | undefined
    actions?: StepAction[] | undefined
  }
  result: { action: string }
  /** Back to the choice of a system. */
  events: { back: object }
}

/** How far the installation has come. */
export interface InProgressView {
  input: {
    strings: { title: string; timeLeft?: string | undefined }
    /** In percent, as what the bar holds ready behind it. */
    progress?: number | undefined
    buffer?: number | undefined
    /** A bar that moves by itself, for tools that don't tell how far they are. */
    dummyProgressBar?:
      | { useDummyProgressBar: boolean; duration: number; maxPercent: number; startTimestamp?: number }
      | undefined
    /** The first to inform stands above the bar, the first to warn below it. */
    alerts?: StepNotice[] | undefined
    actions?: (StepAction & { doneOnClick?: boolean | undefined })[] | undefined
  }
  result: undefined
  events: { action: { actionId: string } }
}

/** What came of it, in sections that open. */
export interface AccordionSummaryView {
  input: {
    strings: { title: string; alertTitleSuccess?: string; alertTitleFail?: string }
    state: `${OperationResult}`
    sections: SummarySection[]
    actions?: StepAction[] | undefined
  }
  result: { action: string }
  events: object
}

export interface SummarySection {
  name: string
  title?: string | undefined
  description?: string | undefined
  subtitle?: string | undefined
  icon?: IconDescriptor | undefined
  severity?: `${MessageSeverity}` | undefined
  alert?: StepNotice | undefined
  deviceInfo?: { image: string; details: string[] } | undefined
}

/** The apps that a phone gets. */
export interface AppDownloadView {
  input: {
    strings: { title: string }
    resultList?: StepResult[]
    alerts?: StepNotice[] | undefined
    actions?: StepAction[] | undefined
  }
  result: { action: string }
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    RomSelection: RomSelectionView
    Preconditions: PreconditionsView
    InProgress: InProgressView
    AccordionSummary: AccordionSummaryView
    AppDownload: AppDownloadView
  }
}
