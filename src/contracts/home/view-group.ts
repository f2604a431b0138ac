/** Holds the views that a flow places inside it, and draws nothing of its own. */
export interface ViewGroupView {
  input: object
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ViewGroup: ViewGroupView
  }
}
