import type { BatteryOptimizationView } from '#contracts/health'
import { apiRoot } from '#device'
import type { ViewProxy } from '#engine'
import { ActionState, debugLog, FlowExitCode, whenAborted } from '#shared'
import type { JourneyFlow } from '../../journey.ts'
import {
  createPreloaderHelper,
  createSharedFlowsReporter,
  isForOwnerAlone,
  loadDomainConfiguration,
  onPress,
} from '../../toolkit/index.ts'
import { oncePerFrame } from '../once-per-frame.ts'
import { readWithConsent } from '../read-with-consent.ts'
import { getBatteryOptimizationSnapshot } from '../settings/settings-snapshots.ts'
import { batteryOptimizationDocument } from './battery-optimization-document.ts'
import { followBatterySettings } from './battery-settings.ts'

/** What screen readers tell of a button that has done its work. */
const plainWords = { battery_optimization_done: 'Done: ${chosen}$' }

const log = debugLog('qor:apps:diagnostics:battery-optimization')

/** The customer sees what drains the battery, and switches it off. */
export const batteryOptimizationFlow: JourneyFlow = async toolkit => {
  log('main flow start')
  const { action, externalEvent, input, on, signal, strings, tx, view, views } = toolkit
  const { logger } = input
  const device = input.device ?? apiRoot.api.deviceManager.defaultDevice
  createPreloaderHelper(toolkit).show({ information: '' })
  const document = await action(loadDomainConfiguration(batteryOptimizationDocument))
  const { logBatteryOptimizationState } = createSharedFlowsReporter(logger)
  const report = async (type: string, update: string) => {
    const snapshot = await getBatteryOptimizationSnapshot(device, update)
    logBatteryOptimizationState(type, snapshot)
    return snapshot
  }
  // However the customer leaves, once.
  whenAborted(signal, async () => {
    externalEvent('batteryOptimizationStart', await report('battery_optimization_start', 'new'))
  })

  let page: ViewProxy<BatteryOptimizationView> | undefined
  let drawings = 0
  const follow = async () => {
    if (await isForOwnerAlone(apiRoot, device)) throw new Error('Nothing could be switched off here')
    return followBatterySettings({
      ...{ device, document, tx, signal },
      onChange: oncePerFrame(() => page && draw(), signal),
      onUpdate: handlerKey => void report('battery_optimization_state', handlerKey),
    })
  }
  const { name } = batteryOptimizationDocument
  const captions = { appBar: 'battery_optimization_appbar_title', title: 'main_title', description: 'main_description' }
  strings({ english: plainWords })
  const settings = await readWithConsent(toolkit, { device, logger, captions, name, document }, follow)
  if (!settings) return { exitCode: FlowExitCode.Close }
  /** Only the latest drawing counts. */
  async function draw(): Promise<void> {
    drawings += 1
    const drawing = drawings
    const categories = await settings?.describe()
    if (drawing === drawings) page?.updateIfShown({ categories })
  }

  const shown = view(0, views.BatteryOptimization, {
    strings: { title: tx('main_title'), description: tx('main_description') },
    categories: await action(settings.describe()),
  })
  page = shown
  shown.on(
    'action',
    onPress(toolkit, async ({ id, value }) => {
      shown.updateIfShown({ cured: '' })
      await settings.press(id, value)
      const { action } = (await settings.describe()).find(category => category.action?.id === id) ?? {}
      if (action?.state !== ActionState.Disabled) return
      shown.updateIfShown({ cured: tx('battery_optimization_done', { chosen: action.strings?.caption }) })
    }),
  )
  on('back', () => shown.done(undefined), shown.signal)
  await shown
  return {}
}
