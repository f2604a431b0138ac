/** The loading view that flows show while they work. */
export interface PreloaderView {
  input: {
    information?: string
    /** How long the flow still takes at most. */
    timeout?: { minutes: number; seconds: number }
    fullColor?: boolean
    fillBackground?: boolean
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    Preloader: PreloaderView
  }
}
