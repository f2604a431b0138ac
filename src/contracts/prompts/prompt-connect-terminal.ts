import type { PromptConnectTerminalAction } from '#shared'

/** Connects a store's terminal: the clerk scans its code, or types it. */
export interface PromptConnectTerminalView {
  input: {
    title: string
    description?: string | undefined
    scanSection: { caption: string; button: { id: string; caption: string } }
    /** The word between the two ways. */
    orSection: { caption: string }
    serialSection: {
      inputLabel: string
      /** Stands in the field at first. */
      defaultValue?: string | undefined
      button: { id: string; caption: string }
    }
    closeButton?: { id: string } | undefined
    skipButton?: { id: string; caption: string } | undefined
    /** How long a code is at least. */
    minimumInputPcCode?: number | undefined
  }
  /** The pressed button, with the code that was typed. */
  result: { optionSelected: string; value?: string } | undefined
  events: { close: { reason: PromptConnectTerminalAction }; shouldScan: object }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    PromptConnectTerminal: PromptConnectTerminalView
  }
}
