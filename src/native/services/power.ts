import { flag, named, request, serviceTable } from './service-table.ts'

export enum PowerRequest {
  GetChargingState,
  IsPowerSaveModeEnabled,
  ListenToPowerSaveModeState,
  SetBatterySaveModeState,
  ListenToBatteryChargingState,
}

export enum BatteryHealth {
  Good,
  Dead,
  Cold,
  Overheat,
  OverVoltage,
  Unknown,
}

export enum BatteryChargingStatus {
  Charging,
  Full,
  Discharging,
  NotCharging,
  Unknown,
}

/** Charging and power saving. */
export const power = serviceTable('power', PowerRequest, {
  getChargingState: request(PowerRequest.GetChargingState).answers<{ isCharging: boolean }>(),
  isPowerSaveModeEnabled: request(PowerRequest.IsPowerSaveModeEnabled).answers<boolean>(),
  listenToPowerSaveModeState: request(PowerRequest.ListenToPowerSaveModeState).watches(
    named<{ enabled: boolean }>()('powerSaveMode'),
  ),
  setBatterySaveModeState: request(PowerRequest.SetBatterySaveModeState, flag('enable')).convertsErrors(),
  listenToBatteryChargingState: request(PowerRequest.ListenToBatteryChargingState).watches(
    named<{ charging: boolean }>()('batteryCharge'),
  ),
})
