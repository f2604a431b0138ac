import type { SearchMode } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** One of the things that the customer can choose, or the way to look for others. */
export interface Chip {
  id: string
  caption: string
  icon?: IconDescriptor | undefined
  type: SearchMode
}

interface ChipLink {
  id: string
  caption: string
  variant?: string | undefined
  icon?: IconDescriptor | undefined
}

/** The customer says what the trouble is about. */
export interface ChipSelectionView {
  input: {
    /** Both may hold markup. */
    strings: { title: string; subtitle?: string | undefined }
    chips: Chip[]
    /** What else the customer can do. */
    actions: { description?: string | undefined; links: ChipLink[] }
    /** Side by side, not one per line. */
    gridView?: boolean | undefined
  }
  /** The id of a chip or link, or how the customer wants to search. */
  result: { optionSelected: string }
  events: object
}

/** A known problem of phones. */
export interface KnownIssue {
  id: string
  title: string
}

/** The customer describes the trouble in words of their own. */
export interface SmartSearchView {
  input: {
    strings: { title: string; searchPlaceholder: string; noResultsText: string; bottomSectionTitle: string }
    icons: Partial<Record<'searchIcon' | 'clearIcon' | 'noResultIcon', IconDescriptor | undefined>>
    /** What stands in the field at first. */
    term?: string | undefined
    /** Absent, nothing was found. */
    results?: KnownIssue[] | undefined
    finishedSearch?: boolean | undefined
    actions: ChipLink[]
  }
  result: undefined
  events: {
    searchTerm: { value: string }
    optionSelected: { option: KnownIssue }
    actionSelected: { id: string }
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ChipSelection: ChipSelectionView
    SmartSearch: SmartSearchView
  }
}
