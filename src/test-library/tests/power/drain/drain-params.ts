/** What all tests that load the battery share. */
export const drainParams = {
  /** In percent. */
  minimumBatteryLevel: 20,
  /** The fall that fails the test, in percentage points. */
  batteryDrainThreshold: 2,
  /** In seconds. */
  testRunTime: 30,
  /** To unplug the charger, in seconds. */
  disconnectionTimeout: 15,
  enableDisconnectionTimeout: true,
  /** Waits until the phone charges again before it reports. */
  promptReconnection: false,
  showSnackBarWhileDraining: true,
  checkForPowerSavingMode: false,
  forceUserToTurnOffPowerSavingMode: false,
  forceWaitForChargerDisconnection: false,
  forceUserToChargerDevice: false,
  allowTestAbortOnLowBattery: false,
  background: '#ffffff',
  disconnectChargerGif: './images/DisconnectionGIF.gif',
  lowBatteryGif: '',
  turnOffPowerSavingModeGif: '',
  /** Puts the pictures into the messages instead of on the page. */
  showGifsInSnackbar: false,
  loopBatteryDrainCaption: false,
  batteryDrainCaptionLoopCaptionLength: 3000,
  drainingElements: {
    cpuExhaustion: true,
    gps: false,
    gpuExhaustion: true,
    rearFlash: true,
    screenBrightness: true,
    vibration: true,
    bluetooth: true,
  },
  strings: {
    disconnectDeviceInstruction: 'Disconnect the device from charger to start test',
    testTimeoutMessage: 'The device must be disconnected from any power source to perform the test',
    testTimeoutRetryButton: 'Retry',
    testTimeoutSkipButton: 'Skip',
    belowMinimumBatteryLevelMessage: "Device's battery level is below the minimum required to run the test",
    lowBatteryAbort: 'Abort',
    turnOffPowerSavingModeMessage: 'Turn off power saving mode',
    turnOffPowerSavingModeSubMessage:
      'It looks like you have power saving mode active. Please turn this off in your settings in order to continue with the battery drain check.',
    reconnectDeviceInstruction: 'Reconnect the device to qor to complete test',
    drainingBatteryCaption: 'Battery drain in progress... ',
    drainCaption1: 'Checking length of battery life',
    drainCaption2: 'Checking how quickly the battery drains',
    drainCaption3: 'Checking battery temperature',
    testTimeoutHeader: 'Test interrupted',
  },
}

export type DrainParams = Omit<typeof drainParams, 'strings'> & {
  strings: Record<string, string>
  gpuExhaustionProps?: Partial<SphereSettings>
}

export interface SphereSettings {
  mainSphereColor: number
  mainSphereRadius: number
  satelliteSphereColors: number[]
  numberOfSatelliteSpheres: number
  satelliteSphereRadiusRange: { min: number; max: number }
  noShadows: boolean
}
