import type { IconDescriptor } from '../common/icon.ts'

/** Shows line by line what a check has found out, and a code to refer to it by. Texts may hold markup. */
export interface ResultListView {
  input: {
    /** An empty text hides what it labels. */
    strings: {
      title?: string | undefined
      description?: string | undefined
      additionalResultsTitle?: string | undefined
      additionalResultsDescription?: string | undefined
      showAdditionalResults?: string | undefined
      hideAdditionalResults?: string | undefined
      exportButtonCaption?: string | undefined
      doneButtonCaption?: string | undefined
    }
    icons: {
      singleResultTrue?: IconDescriptor | undefined
      singleResultFalse?: IconDescriptor | undefined
      additionalResultListPass?: IconDescriptor | undefined
      additionalResultListFail?: IconDescriptor | undefined
      referenceCode?: IconDescriptor | undefined
    }
    categories: ResultGroup[]
    additionalResults?: ResultGroup[] | undefined
    /** Stands in place of all other results. */
    testsAndQuestionsResults?: { title: string; passed?: boolean | undefined }[] | undefined
    /** One list of all lines in place of the groups. */
    ignoreGroupingByCategory?: boolean | undefined
    referenceCode?: string | undefined
    referenceCodeDescription?: string | undefined
  }
  result: undefined
  events: { showAdditionalResult: { id: string }; export: { id: string } }
}

export interface ResultGroup {
  id: string
  title?: string | undefined
  resultList: ResultLine[]
  note?: string | undefined
}

export interface ResultLine {
  id: string
  caption: string
  value?: string | undefined
  /** Absent where the line is no verdict. */
  result?: boolean | undefined
  passCaption?: string | undefined
  failCaption?: string | undefined
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ResultList: ResultListView
  }
}
