import type { ShareableReportInput } from './reports.ts'

/** The mail about a repair. Only its first session is reported. */
export interface EmailsView {
  input: Pick<ShareableReportInput, 'timeline' | 'timelineViewables' | 'icons' | 'isPreset'> & {
    strings: ShareableReportInput['strings'] & {
      /** Of phones that got another system. */
      flash?: Partial<Record<FlashCaption, string>> | undefined
    }
  }
  result: undefined
  events: object
}

type FlashCaption =
  | 'resultTitle'
  | 'successResult'
  | 'failureResult'
  | 'deviceTitle'
  | 'devicePrefix'
  | 'softwareTitle'
  | 'softwarePrefix'

declare module '../catalogue.ts' {
  interface ViewContracts {
    Emails: EmailsView
  }
}
