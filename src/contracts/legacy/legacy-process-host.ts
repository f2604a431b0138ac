import type { IconDescriptor } from '../common/icon.ts'

/** Runs a process of the maker's earlier system in a page of its own, and hands back what that tells. */
export interface LegacyProcessHostView {
  input: {
    processUrl: string
    /** The process runs unseen. */
    hidden: boolean
    showBackButton: boolean
    /** With it, the customer can close the process. */
    closeIcon?: IconDescriptor | undefined
    /** The process runs on another machine, which is in that room of the relay. */
    remoteHost?: { relayServiceUrl: string; token: string; roomId?: string | undefined } | undefined
    strings: {
      back_button_caption: string
      loading_message: string
      done_loading_message: string
      token_error_message?: string
      remote_host_timeout?: string
    }
  }
  /** Empty where the process told nothing that can be read; null when the customer closed it. */
  result: { report?: object | null }
  events: {
    back: { report: null }
    /** Whether the other machine is asked for its page, or did not send one. */
    agentPairing: { type: 'start' | 'timeout'; roomId: string }
  }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    LegacyProcessHost: LegacyProcessHostView
  }
}
