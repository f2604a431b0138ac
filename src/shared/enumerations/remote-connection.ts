/** How this phone and another device find each other. */
export enum RemoteConnectionMethod {
  EnterCode = 'enterCode',
  ShowQR = 'showQR',
  ShowCode = 'showCode',
  ScanQR = 'scanQR',
  USB = 'usb',
}

export enum RemoteConnectionState {
  Pending = 'pending',
  Connecting = 'connecting',
  Connected = 'connected',
  /** The connection was lost, or the other side has left. */
  ConnectionError = 'connectionError',
  Disconnected = 'disconnected',
}

/** What the customer does or sees while the two find each other. */
export enum RemoteConnectionInputKind {
  Camera,
  QR,
  TextField,
  Code,
}
