/** Tiles to pick one from. The answer is its id. */
export interface SelectionGridView {
  input: {
    tiles: {
      id: string
      /** "image" for the address of a picture, "text" for a text. */
      type: string
      value: string
      subTitle?: string | undefined
      /** Style properties of the tile. */
      style?: Record<string, string | number> | undefined
    }[]
  }
  result: string
  events: object
}

/** A table to pick one row from, or several. The answer is the row's id, or a list of them. */
export interface SelectionListView {
  input: {
    title: string
    columns: (string | { name: string; label?: string | undefined })[]
    /** With their cells in the order of the columns. */
    rows: { id: string; values: (string | number)[] }[]
    continueButtonLabel: string
    options?: SelectionListOptions | undefined
  }
  result: string | string[] | undefined
  events: object
}

export interface SelectionListOptions {
  /** Answers with a list. */
  multiselect?: boolean
  /** How many rows the table lets somebody select. */
  selectableRows?: 'single' | 'multiple' | 'none'
  download?: boolean
  print?: boolean
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    SelectionGrid: SelectionGridView
    SelectionList: SelectionListView
  }
}
