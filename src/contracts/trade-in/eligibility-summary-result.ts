import type { IconDescriptor } from '../common/icon.ts'
import type { TimelineSession } from '../history/timeline-session.ts'

/** Lists what each test of an eligibility check found, and each question that was answered. */
export interface EligibilitySummaryResultView {
  input: {
    /** The check as the device's history keeps it. */
    timeline?:
      | {
          testResults?: { testId: string; finalResult: string }[] | undefined
          // What other flavours draw in place of that.
          eligibility?: TimelineSession['eligibility']
        }
      | undefined
    timelineViewables: {
      eligibility?:
        | {
            tests?: { id: string; title?: string | undefined; icon?: IconDescriptor | undefined }[] | undefined
            questions?:
              | { id: string; questionTitle?: string | undefined; icon?: IconDescriptor | undefined }[]
              | undefined
            // What other flavours draw besides.
            validations?: { id: string; validationTitle?: string | undefined }[] | undefined
          }
        | undefined
    }
    icons: { resultPass?: IconDescriptor | undefined; resultFail?: IconDescriptor | undefined }
    strings: { [key: string]: string }
    // What other flavours draw besides.
    suggestions?: { id: string; strings: { title?: string | undefined; body?: string | undefined } }[] | undefined
    validationFailureCaptions?: { [id: string]: string }
    hideValidations?: string[] | undefined
  }
  result: object | undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    EligibilitySummaryResult: EligibilitySummaryResultView
  }
}
