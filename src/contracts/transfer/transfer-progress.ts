import type { TransferProgressState } from '#shared'

/** How a transfer of content stands. */
export interface TransferProgressView {
  input: {
    state?: TransferProgressState | undefined
    /** How the phones are connected, and how far they are. */
    strings?: { connectionMessage?: string | undefined; connectionStatus?: string | undefined } | undefined
  }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    TransferProgress: TransferProgressView
  }
}
