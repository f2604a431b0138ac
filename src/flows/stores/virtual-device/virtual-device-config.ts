/** How a journey takes a device that is entered by hand. */
export interface VirtualDeviceConfig {
  enable?: boolean
  /** The fields of the form, by name or by `DeviceQueryField`. */
  requiredFields?: (string | number)[]
  /** A first form, whose values may come from elsewhere, before the main one. */
  initDevice?: InitDeviceConfig
  /** Where only the devices of a repair or a trade-in are offered. */
  domain?: { name?: string; hierarchy?: Record<string, string[]>; depth?: number }
  options?: VirtualDeviceOptions
}

export interface VirtualDeviceOptions {
  makesList?: string[]
  /** Models go by the names that somebody else has for them. */
  provider?: { name?: string; useProviderModel?: boolean; forceProviderModel?: boolean; forceAndroidOs?: boolean }
  hideModel?: boolean
  /** Without a system no makes are offered. */
  forceOS?: boolean
}

export interface InitDeviceConfig {
  requiredFields?: string[]
  /** Takes the values of what is plugged into the HDMI port. */
  enableHdmiRecognition?: boolean
  setOsAsHdmi?: boolean
  /** Adds what a catalogue of products knows, by entry. */
  useIceCatApi?: boolean
  iceCatFeatureMapping?: Record<string, string | number>
  csvAutoFill?: {
    enabled?: boolean
    csvUrl: string
    primaryField: { entryId: string; csvColName: string }
    csvColumnsToEntryMapping: Record<string, string>
  }
}
