type Outcome = 'deviceAccessoriesInProgress' | 'errorDeviceAccessories' | 'deviceNotEligible' | 'resetFIDO2keySuccess'

/** How an operation on something that belongs to the phone goes. Each text shows while the flag of its name is set. */
export interface DeviceAccessoriesView {
  input: { strings: { title: string } & Record<Outcome, string> } & { [Name in Outcome]?: boolean }
  result: undefined
  events: object
}

declare module '../catalogue.ts' {
  interface ViewContracts {
    DeviceAccessories: DeviceAccessoriesView
  }
}
