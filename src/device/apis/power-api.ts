import { BatteryChargingStatus, BatteryHealth } from '#native'
import { registerApi } from '../facade/api-facade.ts'
import { clientApi } from '../facade/client-api.ts'
import { readFact } from '../model/device-value.ts'

declare module '../facade/api-facade.ts' {
  interface ApiFacade {
    power: PowerApi
  }
}

const healthWords: Record<string, BatteryHealth> = {
  cold: BatteryHealth.Cold,
  dead: BatteryHealth.Dead,
  good: BatteryHealth.Good,
  over_voltage: BatteryHealth.OverVoltage,
  overheat: BatteryHealth.Overheat,
}

const statusWords: Record<string, BatteryChargingStatus> = {
  charging: BatteryChargingStatus.Charging,
  discharging: BatteryChargingStatus.Discharging,
  not_charging: BatteryChargingStatus.NotCharging,
  full: BatteryChargingStatus.Full,
}

/** The battery, charging and power saving. Every call reads the phone anew. */
export class PowerApi extends clientApi('power', {
  emitters: ['listenToPowerSaveModeState', 'listenToBatteryChargingState', 'setBatterySaveModeState'],
}) {
  async getAllBatteryStats() {
    const { Health = '', Level, Status = '', Temperature, Voltage } = await readFact(this._clients, 'batteryInfo')
    return {
      health: healthWords[Health] ?? BatteryHealth.Unknown,
      level: Level,
      voltage: Voltage,
      temperature: Temperature,
      status: statusWords[Status] ?? BatteryChargingStatus.Unknown,
    }
  }

  async getBatteryHealth(): Promise<BatteryHealth> {
    return (await this.getAllBatteryStats()).health
  }

  async getBatteryLevel(): Promise<number> {
    return (await this.getAllBatteryStats()).level
  }

  async getBatteryChargingStatus(): Promise<BatteryChargingStatus> {
    return (await this.getAllBatteryStats()).status
  }

  async getBatteryTemperature(): Promise<number> {
    return (await this.getAllBatteryStats()).temperature
  }

  /** In milliseconds. */
  async getTimeSinceReboot(): Promise<number> {
    return Number(await readFact(this._clients, 'lastRebootTime'))
  }
}
registerApi(PowerApi)
