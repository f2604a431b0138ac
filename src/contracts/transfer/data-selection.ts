import type { IconDescriptor } from '../common/icon.ts'

/** What the sending phone can move, for the customer to choose from; on the receiving phone, what is to come. */
export interface DataSelectionView {
  input: {
    role: 'source' | 'target'
    strings: {
      title: string
      titleAsTarget: string
      selectAllCaption: string
      exceededCapacityCaption: string
      continueCaption: string
    }
    dataTypes: SelectableDataType[]
    /** Sums over all kinds. That of type "totalSelected" is how much the customer has chosen. */
    aggregationData: { type: string; caption: string; value: string }[]
    /** The choice does not fit the receiving phone. */
    exceededCapacity: boolean
    /** Something is still being counted: how far that is, in percent. */
    progressBar?: { caption: string; percent: number } | undefined
  }
  result: { selectedData: DataTypeChoice[] }
  events: { selectionChanged: DataTypeChoice; selectAll: { isSelected: boolean } }
}

export interface SelectableDataType {
  type: string
  caption: string
  description: string
  icon?: IconDescriptor | undefined
  isSupported: boolean
  defaultSelected?: boolean | undefined
}

export interface DataTypeChoice {
  type: string
  isSelected: boolean
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DataSelection: DataSelectionView
  }
}
