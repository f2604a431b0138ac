import type { ActionState } from '#shared'

/** A table of sessions to choose from, with the pictures of each. The view stays until its flow removes it. */
export interface TableViewView {
  input: {
    /** All may hold markup. */
    strings: { title: string; subtitle?: string | undefined; noResultsMessage: string }
    table: { columns: { caption: string; key: string }[]; rows?: TableRow[] | undefined }
    /** What can be done with the chosen rows. One that is not enabled is busy. */
    actions: { id: string; state: ActionState; strings: { caption: string } }[]
    imei?: string | undefined
    /** A file for the customer to keep. Without one there is nothing to save. */
    download?: { base64: string; fileName: string } | null | undefined
  }
  result: undefined
  events: {
    /** The chosen rows, in the order in which they were chosen. */
    action: { type: string; sessionIds: string[] }
  }
}

/** The row's cells by column. Pictures stand in `images`, when they were taken in `date`. */
export interface TableRow {
  id: string
  [column: string]: string | TableCell
}

export type TableCell =
  { type: 'Text' | 'Date'; value: string } | { type: 'Checkbox' } | { type: 'ImageLinkArray'; value: TablePicture[] }

export interface TablePicture {
  url: string
  caption: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TableView: TableViewView
  }
}
