import type { IconDescriptor } from '../common/icon.ts'

/** Lists what each test of an eligibility check found, and each question that was answered. */
export interface EligibilitySummaryResultView {
  input: {
    /** The check as the device's history keeps it. */
    timeline?: { testResults?: { testId: string; finalResult: string }[] | undefined } | undefined
    timelineViewables: {
      eligibility?:
        | {
            tests?: { id: string; title?: string | undefined; icon?: IconDescriptor | undefined }[] | undefined
            questions?:
              | { id: string; questionTitle?: string | undefined; icon?: IconDescriptor | undefined }[]
              | undefined
          }
        | undefined
    }
    icons: { resultPass?: IconDescriptor | undefined; resultFail?: IconDescriptor | undefined }
    strings: { [key: string]: string }
    // What other flavours draw besides.
    suggestions?: object[] | undefined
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
