import type { ActionControl, Sent } from '#contracts'
import type { Device } from '#device'
import {
  ActionControlKind,
  ActionState,
  conditionHolds,
  evaluateExpression,
  generateGuid,
  ToggleValue,
  within,
} from '#shared'
import { changePhone } from '../../toolkit/index.ts'
import { findSettingHandler } from '../settings/device-setting-handlers.ts'
import { readHealthSetting } from '../settings/read-health-setting.ts'
import { type DeviceSettingHandler, watchSetting } from '../settings/setting-handler.ts'
import { evaluateExpressionsInPlace } from './expressions-in-place.ts'
import type { HealthCheck } from './healthcheck.ts'
import type { ControlConfig } from './healthcheck-document.ts'

/** How long a switch may take to be there, in milliseconds. One that takes longer is left out. */
const patience = 10_000

interface LiveControl {
  entry: Sent<ActionControl>
  press(): Promise<void>
}

/** Switches for settings of the phone. They follow the phone until the check is over. */
export async function createControlPanel(check: HealthCheck) {
  const { device, document, facts, reporter } = check
  const configured = document.controlPanel.filter(({ handler }) =>
    conditionHolds(handler.displayCondition, { os: facts.os }),
  )
  const built = configured.map(async (control, index) => {
    const handler = findSettingHandler(control.handler.type)
    return device && handler && within(patience, buildControl(check, device, handler, control, index))
  })
  const controls = (await Promise.all(built)).filter(control => control !== undefined)
  return {
    entries: () => controls.map(({ entry }) => entry),
    /** Answers whether the action is one of a switch. */
    async follow(actionId: string): Promise<boolean> {
      const control = controls.find(({ entry }) => entry.id === actionId)
      if (!control) return false
      reporter.healthcheckAction('controlPanel', actionId)
      await control.press()
      return true
    },
  }
}

async function buildControl(
  check: HealthCheck,
  device: Device,
  handler: DeviceSettingHandler,
  { icon, offIcon, caption: name, handler: { type, isOnCondition, setData } }: ControlConfig,
  index: number,
): Promise<LiveControl> {
  const { tx } = check.toolkit
  let value: unknown
  const control: LiveControl = {
    entry: { id: `control_${index}_${generateGuid()}`, type: ActionControlKind.Switch },
    async press() {
      const device = await check.phoneAtHand()
      change({ state: ActionState.Disabled })
      try {
        const data = structuredClone(setData)
        evaluateExpressionsInPlace(data, { value })
        await changePhone(() => handler.set(device, data))
      } finally {
        show(await readHealthSetting(device, type))
      }
    },
  }
  const change = (changes: Partial<Sent<ActionControl>>) => {
    control.entry = { ...control.entry, ...changes }
    check.updateView()
  }
  const show = (latest: unknown) => {
    value = latest
    const isKnown = latest !== undefined
    const isOn = isKnown && evaluateExpression(isOnCondition, { value }) === true
    const caption = isOn ? 'on' : isKnown ? 'off' : 'na'
    change({
      toggleState: isOn ? ToggleValue.On : ToggleValue.Off,
      icon: isOn ? icon : (offIcon ?? icon),
      strings: { caption: tx(`healthcheck_${caption}_caption`), description: name && tx(name) },
      state: isKnown ? ActionState.Enabled : ActionState.Disabled,
    })
  }
  show(await readHealthSetting(device, type))
  watchSetting(handler, device, show, check.signal)
  return control
}
