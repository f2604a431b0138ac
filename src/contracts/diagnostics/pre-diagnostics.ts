import type { IconDescriptor } from '../common/icon.ts'

/** Says what is about to be tested, before it is. */
export interface PreDiagnosticsView {
  input: {
    /** Texts may hold markup. */
    title: string
    title2?: string | undefined
    subtitle?: string | undefined
    shortDescription?: string | undefined
    /** How many tests there are. */
    testPlural?: string | undefined
    icon?: IconDescriptor | undefined
    actions: { id: string; caption: string }[]
  }
  result: { action: string }
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PreDiagnostics: PreDiagnosticsView
  }
}
