/** The app can't go on. All that went wrong while the view was there stays on it. */
export interface CriticalErrorView {
  input: {
    errorCode?: string | number | undefined
    title?: string | undefined
    /** Says what happened, in place of the codes. */
    description?: string | undefined
    /** The only way on, with settings of the kit's button. */
    button?: { caption: string; [setting: string]: unknown } | undefined
  }
  result: { errorCode: string | number | undefined; optionSelected: string }
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    CriticalError: CriticalErrorView
  }
}
