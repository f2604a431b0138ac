import type { LookupDeviceView, LookupIcons, LookupStrings, LookupTable } from './lookup-device.ts'

/** A clerk looks up what a service has kept of the days between two dates. */
export interface HistoryLookupView {
  input: {
    table: LookupTable
    strings: Partial<LookupStrings> & { storeFinishButtonCaption?: string | undefined }
    icons?: LookupIcons | undefined
    /** More rows may come. */
    preloader?: boolean | undefined
    minimalView?: boolean | undefined
    inputs: {
      dateRange: {
        startDate?: DateField | undefined
        endDate?: DateField | undefined
        /** Buttons for the last so many days. */
        relative?: { range: number; strings?: { label?: string | undefined } | undefined }[] | undefined
        /** How many days ago the earliest day is. */
        maxRange?: number | undefined
      }
    }
  }
  result: object | undefined
  events: Pick<LookupDeviceView['events'], 'sortTable' | 'selectedRow'> & {
    /** The two moments as texts, which can be read as dates. */
    search: { startDate: string; endDate: string }
  }
}

interface DateField {
  date?: string | undefined
  strings?: { label?: string | undefined; placeholder?: string | undefined } | undefined
  validations?: { dateFormat?: string | undefined; helperText?: string | undefined } | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    HistoryLookup: HistoryLookupView
  }
}
