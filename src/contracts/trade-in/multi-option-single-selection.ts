/** A list to choose from, above the view that the choice leads to. Texts may hold markup. */
export interface MultiOptionSingleSelectionView {
  input: {
    strings: { title?: string | undefined }
    selectionsList: {
      strings: { label?: string | undefined; helperText?: string | undefined }
      selectValues: { value: string; label: string }[]
    }
  }
  result: undefined
  events: { handleMultiOptionSelection: string }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    MultiOptionSingleSelection: MultiOptionSingleSelectionView
  }
}
