import type { Device } from '#device'
import { ActionControlKind, ActionState, isRecord } from '#shared'
import { findSettingHandler } from './device-setting-handlers.ts'
import { hasSecureSettingsPermission } from './secure-settings.ts'

/** Whether the control of a setting can be used, by what the phone tells of the setting now. */
export async function getOptimizationActionState(
  device: Device,
  handlerKey: string,
  controlKind: ActionControlKind,
  value: unknown,
  activeComments: number,
): Promise<ActionState> {
  const judge = Object.hasOwn(rules, handlerKey) ? rules[handlerKey] : undefined
  const isEnabled = judge
    ? await judge(value, device, activeComments)
    : activeComments !== 0 && controlKind !== ActionControlKind.Switch
  return isEnabled ? ActionState.Enabled : ActionState.Disabled
}

type Rule = (value: unknown, device: Device, activeComments: number) => boolean | Promise<boolean>

const isSwitch: Rule = value => typeof value === 'boolean'
const hasSomethingToDo: Rule = (_, __, activeComments) => activeComments > 0

const rules: Record<string, Rule> = {
  displayScreenOffTimeout: value => typeof value === 'number',
  liveWallpaper: value => value !== false,
  autoBrightness: isSwitch,
  connectivityBluetooth: isSwitch,
  connectivityWifiInfo: value => isRecord(value) && typeof value.Enabled === 'boolean',
  touchFeedback: isSwitch,
  locationBasedService: (_, device) => hasSecureSettingsPermission(device),
  batterySavingMode: async (_, device) => (await findSettingHandler('batterySavingMode')?.canBeSet?.(device)) ?? true,
  optimizeScreenSettings: hasSomethingToDo,
  turnOffAllServices: hasSomethingToDo,
}
