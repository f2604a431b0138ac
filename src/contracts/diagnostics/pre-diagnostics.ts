import type { IconDescriptor } from '../common/icon.ts'

/** Says what is about to be tested, before it is. */
export interface PreDiagnosticsView {
  input: {
    /** Texts may hold markup. The heading is made of three: "Let's run 3", "tests" and "to find out what's wrong". */
    title: string
    testPlural?: string | undefined
    title2?: string | undefined
    subtitle?: string | undefined
    shortDescription?: string | undefined
    icon?: IconDescriptor | undefined
    actions: { id: string; caption: string; level?: string | undefined }[]
  }
  result: { action: string }
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PreDiagnostics: PreDiagnosticsView
  }
}
