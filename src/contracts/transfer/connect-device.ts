import type { RemoteConnectionState } from '#shared'

/** A form for the code that another phone shows, with help on how to get there. */
export interface ConnectDeviceView {
  input: {
    strings: {
      title: string
      /** Names the field. */
      enter_code_default: string
      error_failed_connection: string
      error_no_code_entered: string
      action_caption: string
    }
    connectionState?: RemoteConnectionState
    /** With anything in it, the page shows that a code can be scanned, too. */
    otaConnectionDetails?: object
    instructions?: { title: string; description: string; illustrationUrl: string }[]
  }
  result: undefined
  events: { connect: { connectionCode: string; connectionType: 'Code' } }
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ConnectDevice: ConnectDeviceView
  }
}
