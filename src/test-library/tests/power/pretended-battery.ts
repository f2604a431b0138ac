declare global {
  interface Window {
    /** Takes the place of the phone's battery for the tests that load the phone. */
    batteryDrainTestDebug?: PretendedBattery
    /** The same for the tests that wait for a charger. */
    wirelessChargingDebug?: PretendedBattery
  }
}

/** For developers, who have no battery at their desk that they could empty. */
class PretendedBattery {
  isConnected = true
  /** In percent. */
  level = 100

  connectDevice(): void {
    this.isConnected = true
  }

  disconnectDevice(): void {
    this.isConnected = false
  }

  setBatteryLevel(percent: number): void {
    this.level = percent
  }
}

const isAsked = (name: string) => window.location.href.includes(`${name}=true`)
if (isAsked('batterydraindebug')) window.batteryDrainTestDebug = new PretendedBattery()
if (isAsked('wirelessChargingDebug')) window.wirelessChargingDebug = new PretendedBattery()

export const pretended = {
  forDrain: () => window.batteryDrainTestDebug,
  forCharging: () => window.wirelessChargingDebug,
}
