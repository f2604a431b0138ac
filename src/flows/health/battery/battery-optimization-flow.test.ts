import { expect, test, vi } from 'vitest'
import { ActionState, FlowExitCode, Severity, ToggleValue } from '#shared'
import { failure, fakePhone, journeyInput, runFlow, testDevice, testLogger } from '../../toolkit/stage.testing.ts'
import { batteryOptimizationFlow } from './battery-optimization-flow.ts'

const entry = (type: string, more = {}) => ({
  caption: type,
  description: `${type}?`,
  action: { handlerData: { type }, ...more },
})
const document = {
  strings: { english: {} },
  icons: { good: { icon: 'good' }, bad: { icon: 'bad' } },
  categories: [
    { type: 'appManagement', title: 'Apps', action: { strings: { caption: 'Close all' } } },
    {
      title: 'Screen',
      action: { handlerData: { type: 'optimizeScreenSettings' }, strings: { caption: 'Fix all' } },
      entries: [
        entry('autoBrightness'),
        entry('displayScreenOffTimeout', { values: [{ id: '30000', caption: 'Half a minute' }] }),
        entry('touchFeedback'),
      ],
    },
  ],
}

async function openBattery(isSystem = false) {
  const screen = { isAuto: false, timeout: 600_000 }
  const stopped = vi.fn()
  const tell: ((event: { enabled: boolean }) => void)[] = []
  const listener = (event: string) => () => ({
    [event]: (listen: (typeof tell)[number]) => {
      if (event === 'autoBrightnessState') tell.push(listen)
      return { promise: () => new Promise(() => {}), callStop: stopped }
    },
  })
  const forceCloseApp = vi.fn(async () => {})
  const service = (packageName: string, isSystemApp = false) => ({ packageName, appLabel: packageName, isSystemApp })
  const device = testDevice(
    { OS: 'Android' },
    {
      display: {
        getAutoBrightnessState: async () => screen.isAuto,
        setAutoBrightnessState: async (isOn: boolean) => void Object.assign(screen, { isAuto: isOn }),
        listenToAutoBrightnessState: listener('autoBrightnessState'),
        getScreenTimeout: async () => screen.timeout,
        setScreenTimeout: async (timeout: number) => void Object.assign(screen, { timeout }),
        listenToScreenTimeoutChange: listener('screenTimeoutLevel'),
        isTouchFeedbackEnabled: () => failure('not told'),
        listenToTouchFeedbackState: listener('touchFeedbackState'),
        isLiveWallpaperExists: async () => false,
      },
      packageManager: {
        getPackageName: async () => 'own',
        isSystemApp: async () => isSystem,
        getRunningServices: async () => [service('own'), service('dialer', true), service('a_game'), service('chat')],
        forceCloseApp,
      },
    },
  )
  fakePhone({ device, documents: { 'flows/shared/batteryOptimization': document } })
  const { logger, records } = testLogger()
  const customer = runFlow(batteryOptimizationFlow, await journeyInput({ device, logger }))
  const page = await customer.sees('BatteryOptimization')
  const reported = () => records.map(({ type, data }) => [type, (data as { update: string }).update])
  return { ...customer, page, reported, screen, stopped, tell, forceCloseApp }
}

test('what drains the battery is marked, and a press shows what has come of it on the phone', async () => {
  const { notify, page, reported, result, screen, stopped, tell, told } = await openBattery()
  const category = () => page.input.categories[0]
  const [brightness, timeout, feedback] = category()?.entries ?? []
  expect(category()).toMatchObject({ title: 'Screen', activeComment: '2', action: { state: ActionState.Enabled } })
  expect(brightness).toMatchObject({
    severity: Severity.Critical,
    icon: { icon: 'bad' },
    description: 'autoBrightness?',
  })
  expect(timeout?.action).toMatchObject({
    selectedValue: '600000',
    values: [{ id: '30000' }, { id: '600000' }],
  })
  expect(feedback, 'what is not known is neither good nor bad').toMatchObject({
    action: { state: ActionState.Disabled },
  })
  expect(feedback?.icon).toBeUndefined()

  page.event('action', { id: '0_1', value: '30000' })
  page.event('action', { id: '0_0', value: '0_0' })
  await expect.poll(() => category()?.activeComment).toBe('1')
  expect(screen, 'one at a time').toEqual({ isAuto: false, timeout: 30_000 })
  await expect.poll(() => category()?.action?.state).toBe(ActionState.Enabled)
  page.event('action', { id: '0', value: '0' })
  await expect.poll(() => category()?.activeComment).toBe('')
  await expect.poll(() => page.input.cured).toBe('battery_optimization_done')
  expect(screen).toEqual({ isAuto: true, timeout: 30_000 })
  tell[0]?.({ enabled: false })
  await expect.poll(() => category()?.entries[0]?.action?.toggleState).toBe(ToggleValue.Off)

  notify('back', undefined)
  expect(await result).toEqual({})
  expect(stopped).toHaveBeenCalledTimes(3)
  await expect.poll(() => told.map(([name]) => name)).toEqual(['batteryOptimizationStart'])
  expect(reported()).toEqual([
    ['battery_optimization_state', 'displayScreenOffTimeout'],
    ['battery_optimization_state', 'optimizeScreenSettings'],
    ['battery_optimization_start', 'new'],
  ])
})

test('an app that belongs to the phone closes others, and a cancelled visit is still reported', async () => {
  const { cancel, forceCloseApp, page, reported } = await openBattery(true)
  expect(page.input.categories[0]?.entries.map(({ caption }) => caption)).toEqual(['a_game', 'chat'])
  page.event('action', { id: '0_a_game', value: '0_a_game' })
  await expect.poll(() => forceCloseApp.mock.calls).toEqual([['a_game']])
  cancel()
  await expect.poll(reported).toEqual([['battery_optimization_start', 'new']])
})

test('what the phone refuses is told as a refusal', async () => {
  const { forceCloseApp, page, sees } = await openBattery(true)
  forceCloseApp.mockRejectedValue(new Error('not allowed'))
  page.event('action', { id: '0', value: '0' })
  const notice = await sees('Prompt')
  expect(notice.input.description).toBe('journey_refused_description')
})

test.each([
  ['a phone that tells none of its settings', testDevice({ OS: 'Android' })],
  ['an iPhone', testDevice({ OS: 'iOS' }, { display: { getScreenTimeout: async () => 600_000 } })],
])('%s leads to a word about it, not to switches that do nothing', async (_, device) => {
  fakePhone({ device, documents: { 'flows/shared/batteryOptimization': document } })
  const customer = runFlow(batteryOptimizationFlow, await journeyInput({ device }))
  const notice = await customer.sees('Prompt')
  expect(customer.shows()).not.toContain('BatteryOptimization')
  notice.done({ optionSelected: 'close' })
  expect(await customer.result).toEqual({ exitCode: FlowExitCode.Close })
})
