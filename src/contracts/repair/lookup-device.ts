import type { HistoryLookupColumn, SortOrder, ValidationOptions } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** A clerk looks up repairs: one by its number, or those of a store in a table. */
export interface LookupDeviceView {
  input: {
    table: LookupTable
    strings: LookupStrings
    icons?: LookupIcons | undefined
    /** More rows may come. */
    preloader?: boolean | undefined
    /** Only the search for one repair. */
    minimalView?: boolean | undefined
    /** Shows the store's number in capitals. */
    useUpperCase?: boolean | undefined
    inputs: {
      ref?: LookupField | undefined
      store?: LookupField | undefined
      openCheckbox?: LookupField | undefined
      closedCheckbox?: LookupField | undefined
    }
  }
  result: undefined
  events: {
    search: { storeId: string; open: boolean; closed: boolean; isValid?: boolean; searchType?: number }
    refSearch: { refId: string; isValid?: boolean; searchType?: number }
    sortTable: { colId: string; sortBy: `${SortOrder}` }
    selectedRow: { rowId: string }
    pageChange: { currentPage: number; pages?: number }
  }
}

export interface LookupTable {
  /** The columns. */
  head: { id: string; title: string; isSortable: boolean }[]
  body?: LookupRow[] | undefined
  rowsSizePage: number
  pages: number
  currentPage?: number | undefined
}

export interface LookupRow {
  id: string
  isSelectable: boolean
  cols: LookupCell[]
}

export interface LookupCell {
  /** Of the column. */
  id: string
  value: string | number | { caption: string; icon?: IconDescriptor | undefined }
  /** A "submissionDate" is in seconds since 1970. */
  type?: `${HistoryLookupColumn}` | undefined
  options?: { format?: string | undefined } | undefined
}

export interface LookupField {
  strings?:
    | {
        label?: string | undefined
        placeholder?: string | undefined
        helperText?: string | undefined
        defaultValue?: string | undefined
        value?: string | undefined
        errorMessage?: string | undefined
      }
    | undefined
  /** "checked" ticks a box at first. */
  defaultState?: string | undefined
  validations?: { type?: string | undefined } | undefined
  validationOptions?: ValidationOptions | undefined
}

export type LookupStrings = Record<
  | 'pagination'
  | 'storeSectionTitle'
  | 'storeSearchButtonCaption'
  | 'refNumberSectionTitle'
  | 'refSearchButtonCaption'
  | 'noResultsTitle'
  | 'pageTitle',
  string
>

export type LookupIcons = Partial<
  Record<'sortIcon' | 'warning' | 'firstPage' | 'lastPage' | 'previousPage' | 'nextPage', IconDescriptor>
>

declare module '../catalogue.ts' {
  interface ViewContracts {
    LookupDevice: LookupDeviceView
  }
}
