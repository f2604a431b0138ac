import type { RemoteConnectionInputKind, RemoteConnectionState } from '#shared'
import type { IconDescriptor } from '../common/icon.ts'
import type { TextInput } from '../prompts/text-input-prompt.ts'
import type { ConnectionStrings } from './connection-methods.ts'

/** One way to connect while it is under way and, once that is done, the open connection. */
export interface ConnectFromDeviceView {
  input: {
    connectionState?: RemoteConnectionState | 'noInternet'
    title?: string
    description?: string
    data?: ConnectionData
    connectedState?: ConnectedState
    strings?: ConnectionStrings
    icons?: { noInternet?: IconDescriptor | undefined }
    logo?: IconDescriptor | undefined
    /** Shows the views inside this one in place of the picture, once connected. */
    showTimeline?: boolean
  }
  result: undefined
  events: {
    /** All nine digits are there. */
    enterCode: string
    scanQR: void
    disconnect: void
  }
}

export interface ConnectionData {
  type: RemoteConnectionInputKind
  /** The code to show as a picture. */
  qr?: { id: string; cookie: string }
  /** The field for a code that somebody else reads out. */
  input?: TextInput
  errorCaption?: string
  /** The code to read out; empty while a new one is on its way. */
  code?: string
  /** How long the code will do. */
  codeResetCaption?: string
  /** Offers to scan the other side's code instead. */
  showQrButton?: boolean
}

export interface ConnectedState {
  logoIcon?: IconDescriptor | undefined
  title?: string
  description?: string
  /** A picture's address. */
  connectedIllustration?: string | undefined
  image?: IconDescriptor | undefined
  connectedCaption?: string
  disconnectButtonCaption?: string
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    ConnectFromDevice: ConnectFromDeviceView
  }
}
