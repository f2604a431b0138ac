import type { RemoteConnectionMethod, RemoteConnectionState } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'

/** The choice of how this phone and another device find each other. */
export interface ConnectionMethodsView {
  input: {
    connectionState?: RemoteConnectionState
    strings: ConnectionStrings
    connectionMethods: { type: RemoteConnectionMethod; caption: string; icon?: IconDescriptor | undefined }[]
    /** Stands beside the word that the connection was lost. */
    connectionLostIcon?: IconDescriptor | undefined
  }
  result: undefined
  events: { connectionMethodSelected: RemoteConnectionMethod }
}

/** What the views of a connection say besides their own titles. */
export interface ConnectionStrings {
  connection_status_title?: string
  connection_status_description?: string
  reconnect_title?: string
  reconnect_description?: string
  connection_lost_caption?: string
  remote_connection_no_internet_caption?: string
  scan_qr_caption?: string
  exit_button_caption?: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ConnectionMethods: ConnectionMethodsView
  }
}
