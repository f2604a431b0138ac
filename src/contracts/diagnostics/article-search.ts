import type { ActionControl } from '../common/action-control.ts'
import type { IconDescriptor } from '../common/icon.ts'

/** A field of a page to look for articles in. */
export interface ArticleSearch {
  noResultsMessage?: string | undefined
  searchBox: {
    id?: string | undefined
    icon?: IconDescriptor | undefined
    autoFocus?: boolean | undefined
    required?: boolean | undefined
    disabled?: boolean | undefined
    error?: boolean | undefined
    variant?: string | undefined
    strings: {
      label?: string | undefined
      placeholder?: string | undefined
      defaultValue?: string | undefined
      helperText?: string | undefined
    }
  }
  closeButton?: ActionControl | undefined
  clearButton?: ActionControl | undefined
  /** How long the customer must have stopped typing, in milliseconds. */
  debounceWait?: number | undefined
}

export interface FoundArticle {
  id: string
  icon?: IconDescriptor | undefined
  strings: { title: string; body?: string | undefined }
}
