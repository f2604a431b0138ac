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
