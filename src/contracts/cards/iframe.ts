/** A page of the web inside the app, or in place of it. */
export interface IFrameView {
  input: {
    props: {
      /** A web address. Anything else is not opened. */
      src?: string | undefined
      /** A page as text, which can't reach the app. */
      srcDoc?: string | undefined
      /** Says what is on the page, for those who don't see it. */
      title?: string | undefined
      /** What the page may use, such as "camera". */
      allow?: string | undefined
    }
    continueButtonCaption?: string | undefined
    /** The web view itself goes to the address. */
    navigateWebview?: boolean | undefined
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    IFrame: IFrameView
  }
}
