/** What to do on a phone that a store's computer waits for. */
export interface DeviceMessageView {
  input: { instruction: string }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    AndroidToggleUSBDebugging: DeviceMessageView
    AppleLaunchAgent: DeviceMessageView
    AppleTrustMessage: DeviceMessageView
    ConnectDeviceMessage: DeviceMessageView
  }
}
