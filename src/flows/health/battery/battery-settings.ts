import type { ActionControl, Sent } from '#contracts'
import type { OptimizationCategory, OptimizationEntry } from '#contracts/health'
import type { Device } from '#device'
import type { Translate } from '#engine'
import type { RunningService } from '#native'
import { ActionControlKind, ActionState, createTemplateScope, isRecord, Severity, ToggleValue } from '#shared'
import { changePhone, readOr } from '../../toolkit/index.ts'
import { getOptimizationActionState } from '../settings/action-state.ts'
import { findSettingHandler } from '../settings/device-setting-handlers.ts'
import { readHealthSetting } from '../settings/read-health-setting.ts'
import { phone } from '../settings/reading.ts'
import { watchSetting } from '../settings/setting-handler.ts'
import type {
  BatteryOptimizationDocument,
  CategoryConfig,
  RunningAppsConfig,
  SettingConfig,
} from './battery-optimization-document.ts'

interface Battery {
  device: Device
  document: BatteryOptimizationDocument
  tx: Translate
  /** Aborts when nobody looks at the settings any more. */
  signal: AbortSignal
  /** Hears that a setting, or the phone, has changed something. */
  onChange(): void
  /** Hears which setting the customer has changed. */
  onUpdate(handlerKey: string): void
}

interface Setting {
  id: string
  config: SettingConfig
}

const { IconOnly, Primary, Select, Switch, Text } = ActionControlKind

const controlKinds: Record<string, ActionControlKind> = {
  displayScreenOffTimeout: Select,
  optimizeScreenSettings: Text,
  turnOffAllServices: Text,
}

/** The longest time-out that is easy on the battery, in milliseconds. */
const shortTimeout = 60_000

const isPlainPress = ({ action }: SettingConfig) => controlKinds[action.handlerData.type] === Text

const isOn = (value: unknown) => value === true || (isRecord(value) && value.Enabled === true)

/** What drains the battery, by setting. Of those that are not listed, any value does. */
const drains: Record<string, (value: unknown) => boolean> = {
  displayScreenOffTimeout: value => Number(value) > shortTimeout,
  liveWallpaper: isOn,
  connectivityWifiInfo: isOn,
  touchFeedback: isOn,
  connectivityBluetooth: isOn,
  locationBasedService: isOn,
  autoBrightness: value => value === false,
  optimizeScreenSettings: () => false,
  turnOffAllServices: () => false,
}

/**
 * The settings that the battery depends on, with controls that follow the phone until the signal aborts. Fails where the phone tells
 * none of them.
 */
export async function followBatterySettings(battery: Battery) {
  const { device, document, tx, signal, onChange, onUpdate } = battery
  // Only an app that belongs to the phone can close others.
  const isSystem = await readHealthSetting(device, 'isSystem')
  const categories = document.categories.filter(category => isSystem === true || !isRunningApps(category))
  const settings = categories.flatMap((config, index): Setting[] =>
    isRunningApps(config)
      ? []
      : [
          { id: `${index}`, config },
          ...config.entries.map((entry, place) => ({ id: `${index}_${place}`, config: entry })),
        ],
  )
  /** What the phone said last, by the control's id. */
  const values = new Map<string, unknown>()
  let running: RunningService[] = []
  /** The control that is being answered. */
  let busy: string | undefined

  async function readAll(): Promise<void> {
    const reading = settings.map(async ({ id, config: { action } }) => {
      const { type, data } = action.handlerData
      values.set(id, await readHealthSetting(device, type, data))
    })
    if (categories.some(isRunningApps)) running = await readOr(running, () => readRunningApps(device))
    await Promise.all(reading)
  }

  for (const { id, config } of settings) {
    const handler = findSettingHandler(config.action.handlerData.type)
    const show = (value: unknown) => {
      values.set(id, value)
      onChange()
    }
    if (handler) watchSetting(handler, device, show, signal)
  }
  await readAll()
  const told = settings.filter(({ id, config }) => !isPlainPress(config) && values.get(id) !== undefined)
  if (told.length === 0 && running.length === 0) {
    throw new Error('The phone tells nothing of what its battery depends on')
  }

  async function describeControl({ id, config: { action } }: Setting, comments: number): Promise<Sent<ActionControl>> {
    const { type } = action.handlerData
    const kind = controlKinds[type] ?? Switch
    const value = values.get(id)
    const isUsable = busy !== id && (kind === Text || value !== undefined)
    const control = {
      id,
      type: kind,
      state: isUsable ? await getOptimizationActionState(device, type, kind, value, comments) : ActionState.Disabled,
      toggleState: isOn(value) ? ToggleValue.On : ToggleValue.Off,
    }
    const { caption = '', description = '' } = action.strings
    if (kind !== Select) return { ...control, strings: { caption: tx(caption), description: tx(description) } }

    const current = tx('display_screen_timeout_action_caption', createTemplateScope({ timeout: value }))
    const offered = (action.values ?? []).map(option => ({ id: option.id, caption: tx(option.caption) }))
    const selectedValue = value === undefined ? undefined : String(value)
    const isOffered = selectedValue === undefined || offered.some(option => option.id === selectedValue)
    const options = isOffered ? offered : [...offered, { id: selectedValue, caption: current }]
    return { ...control, strings: { caption: current }, values: options, selectedValue }
  }

  async function describeEntry(setting: Setting): Promise<Sent<OptimizationEntry>> {
    const { caption = '', description = '' } = setting.config
    const isDraining = needsAttention(setting)
    const isKnown = values.get(setting.id) !== undefined
    const { good, bad } = document.icons
    return {
      caption: tx(caption),
      description: isDraining && description ? tx(description) : '',
      icon: isKnown ? (isDraining ? bad : good) : undefined,
      severity: isDraining ? Severity.Critical : Severity.Minor,
      action: await describeControl(setting, 1),
    }
  }

  function needsAttention({ id, config }: Setting): boolean {
    const value = values.get(id)
    const { type } = config.action.handlerData
    return value !== undefined && (Object.hasOwn(drains, type) ? drains[type]?.(value) === true : true)
  }

  async function describeCategory(
    config: CategoryConfig | RunningAppsConfig,
    index: number,
  ): Promise<Sent<OptimizationCategory>> {
    const id = `${index}`
    const { title = '', description = '', defaultCollapsed } = config
    const heading = { title: tx(title), description: description && tx(description), defaultCollapsed }
    if (isRunningApps(config)) return { ...heading, ...describeRunningApps(config, id) }
    const entries = settings.filter(setting => setting.id.startsWith(`${id}_`))
    const comments = entries.filter(needsAttention).length
    return {
      ...heading,
      activeComment: comments > 0 ? String(comments) : '',
      action: await describeControl({ id, config }, comments),
      entries: await Promise.all(entries.map(describeEntry)),
    }
  }

  function describeRunningApps({ action }: RunningAppsConfig, id: string) {
    const state = running.length > 0 && !busy?.startsWith(id) ? ActionState.Enabled : ActionState.Disabled
    const { caption = '' } = action?.strings ?? {}
    return {
      action: action && { id, type: Primary, state, strings: { caption: tx(caption) } },
      entries: running.map(({ packageName, appLabel }) => ({
        caption: appLabel,
        severity: Severity.Minor,
        action: { id: `${id}_${packageName}`, type: IconOnly, state, icon: { icon: 'close' } },
      })),
    }
  }

  /** Does what a control stands for. */
  async function apply(id: string, value: string): Promise<void> {
    const setting = settings.find(each => each.id === id)
    if (!setting) {
      const [category] = id.split('_')
      const closed = running.filter(({ packageName }) => id === category || id === `${category}_${packageName}`)
      const { packageManager } = phone(device)
      await changePhone(() => Promise.all(closed.map(app => packageManager.forceCloseApp(app.packageName))))
      return
    }
    const { type } = setting.config.action.handlerData
    const handler = findSettingHandler(type)
    if (!handler || (type === 'batterySavingMode' && (await handler.canBeSet?.(device)) === false)) return
    await changePhone(() => handler.set(device, value))
    onUpdate(type)
  }

  return {
    describe: () => Promise.all(categories.map(describeCategory)),

    /** Changes the phone, and then shows what has come of it. */
    async press(id: string, value: string): Promise<void> {
      busy = id
      onChange()
      try {
        await apply(id, value)
      } finally {
        await readAll()
        busy = undefined
        onChange()
      }
    },
  }
}

function isRunningApps(config: CategoryConfig | RunningAppsConfig): config is RunningAppsConfig {
  return 'type' in config && config.type === 'appManagement'
}

/** The customer's own apps, but for this one. */
async function readRunningApps(device: Device): Promise<RunningService[]> {
  const { packageManager } = phone(device)
  const [own, services] = await Promise.all([packageManager.getPackageName(), packageManager.getRunningServices()])
  return services.filter(({ isSystemApp, packageName }) => !isSystemApp && packageName !== own)
}
