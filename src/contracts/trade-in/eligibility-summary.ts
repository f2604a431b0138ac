import type { EligibilityResult } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { TimelineSession } from '../history/timeline-session.ts'
import type { TimelineViewables } from '../history/timeline-viewables.ts'
import type { ElementDescriptor } from './element-descriptor.ts'

/** Tells whether the phone is eligible, why not, and what comes next. Texts may hold markup. */
export interface EligibilitySummaryView {
  input: {
    state: EligibilityResult
    eligibilityMessage: EligibleMessage | IneligibleMessage
    additionalContent?:
      | {
          title?: string | undefined
          icon?: IconDescriptor | undefined
          steps: { title?: string | undefined; body?: string | undefined }[]
          actions: SummaryAction[]
        }
      | undefined
    eligibleBackgroundUri?: string | undefined
    /** Stands in place of everything else. */
    elements?: ElementDescriptor[] | undefined
    /** Offers the results of the single tests. */
    showResults?: boolean | undefined
    strings?: { [key: string]: string }
    // What other flavours draw besides.
    /** The check as the device's history keeps it, and how such sessions are shown. */
    timeline?: Pick<TimelineSession, 'sessionInfo' | 'eligibility'> | undefined
    timelineViewables?: Pick<TimelineViewables, 'dateFormat'> | undefined
    useBackgroundImage?: boolean | string | undefined
    promotions?: { caption: string; imageUri?: string | undefined; actions?: SummaryAction[] }[] | undefined
    /** Comes with the theme. */
    valueToCopy?: { value: string; valueAfter?: string; buttonCaption: string } | undefined
  }
  result: { statusCode: string } | undefined
  events: {
    summaryResults: null
    actionSelected: { id?: string | undefined; action: unknown }
    openLink: string
  }
}

export interface EligibleMessage {
  title: string
  description?: string | undefined
  icon?: IconDescriptor | undefined
}

export interface IneligibleMessage {
  message: string
  reason?: string | undefined
  extendedMessage?: string | undefined
  icon?: IconDescriptor | undefined
  retryButtonCaption?: string | undefined
}

export interface SummaryAction {
  /** How the view ends when it is pressed. */
  id: string
  type?: string | undefined
  state?: string | undefined
  icon?: IconDescriptor | undefined
  strings: { caption: string }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    EligibilitySummary: EligibilitySummaryView
  }
}
