/** The keys on a phone's case. Configuration names them by member or by number. */
export enum PhysicalKey {
  VolumeUp,
  VolumeDown,
  Power,
  Home,
  Google,
  SamsungBixby,
  RingerToggle,
}
