import type { IconDescriptor } from '../common/icon.ts'

/** What takes up the phone's storage, and where there is something to clear. */
export interface StorageOptimizationView {
  input: {
    /** Texts may hold markup. */
    strings: {
      storage_optimization_bar_chart_title: string
      storage_optimization_files_subtitle: string
      storage_optimization_apps_subtitle: string
      storage_optimization_others_subtitle?: string | undefined
      storage_optimization_tips_subtitle?: string | undefined
    }
    itemList: StorageItem[]
    /** All the storage that there is, in bytes. */
    designCapacity: number
    tips?: { body: string; linkCaption: string }[] | undefined
    /** Without one, only Back leads out. */
    closeButtonIcon?: IconDescriptor | undefined
  }
  result: undefined
  events: {
    action: { itemId: string }
    /** The customer is back from elsewhere. */
    refresh: void
  }
}

export interface StorageItem {
  id: string
  /** The list that it stands in. */
  type: 'files' | 'apps' | 'others'
  caption: string
  color: string
  /** In bytes. */
  size: number
  /** There is a place to clear some of it. */
  actionAvailable: boolean
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    StorageOptimization: StorageOptimizationView
  }
}
