/*
 * Runs the battery and charging tests against a pretended phone, with fake timers instead of real
 * waiting. A case builds the phone or a browser battery, starts a run through tryTests, lets
 * seconds pass, changes the battery in between and checks the result at the end. The tests see
 * such changes at their next look, because the case and the pretended phone share one battery
 * object. The list of loads shows whether the phone was put under load and whether that has ended.
 */
import { fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { VantrelEmitter } from '#native'
import { TestResultCode } from '#shared'
import { seconds, tryTests } from '../../try-test.testing.tsx'
import { ChargingTestV2, WirelessCharging } from './charging.tsx'
import { BatteryDrain } from './drain/battery-drain.tsx'
import { BatteryDrainWeb } from './drain/battery-drain-web.tsx'

const { Pass, Fail, Skipped, Aborted } = TestResultCode

beforeEach(() => {
  // Has to happen before a run starts, so that its timers and its clock are the fake ones.
  vi.useFakeTimers()
})

/** A phone whose battery is as the record says at the moment. */
function phoneWith(battery: { Level?: number; Status: string; UsbState?: boolean }) {
  // One entry for each call of execute. Its isOver becomes true when the emitter calls back.
  const loads: { isOver: boolean }[] = []
  const execute = vi.fn(() => {
    const load = { isOver: false }
    loads.push(load)
    return new VantrelEmitter().notify(() => {
      load.isOver = true
    })
  })
  // The record becomes JSON only when asked for, so a later change shows in the next answer. The
  // model comes as plain text instead.
  const get = vi.fn((_: string, [name]: string[]) =>
    VantrelEmitter.immediate({ values: [{ value: name === 'model' ? 'AM-720' : JSON.stringify(battery) }] }),
  )
  const setBluetoothState = vi.fn(async () => {})
  const connectivity = { getBluetoothState: async () => true, setBluetoothState }
  return {
    battery,
    loads,
    setBluetoothState,
    get,
    api: { device: { info: { get }, control: { execute } }, connectivity },
  }
}
const params = {
  testRunTime: 15,
  skipTestPassNotification: true,
  showSnackBarWhileDraining: false,
  drainingElements: { gpuExhaustion: false },
}

// From 80 percent, 79 is a loss of 1 and passes, while 78 is a loss of 2 and fails. Without a
// level there is no loss to report, so the metadata stays empty.
test.each([
  ['loses a point', 79, Pass, 1],
  ['loses two points', 78, Fail, 2],
  ['no longer tells its level', undefined, Aborted, undefined],
])('a battery that %s under load', async (_, level, result, batteryDrained) => {
  const { battery, loads, setBluetoothState, api } = phoneWith({ Level: 80, Status: 'charging' })
  const run = tryTests({ BatteryDrain }, { params, api })
  await seconds(3)
  screen.getByText('Disconnect the device from charger to start test')
  // No load may start while the charger is connected.
  expect(loads).toEqual([])
  battery.Status = 'discharging'
  await seconds(3)
  if (level === undefined) delete battery.Level
  else battery.Level = level
  await seconds(15)
  expect(await run.results).toMatchObject([{ result, metaData: batteryDrained ? { batteryDrained } : {} }])
  // Whatever the result, there was one load and it has ended.
  expect(loads).toEqual([{ isOver: true }])
  // The pretended phone says that Bluetooth is on, so true is the state it had before.
  expect(setBluetoothState).toHaveBeenCalledWith(true)
})

test('a page that reads the battery by itself fails one that loses just as much as it may not', async () => {
  // The browser gives the level as a fraction. 0.57 * 100 is 56.99999999999999 in floating point,
  // so cutting off the decimals instead of rounding would turn the loss of 2 into 1.
  const battery = Object.assign(new EventTarget(), { charging: false, level: 0.57 })
  vi.stubGlobal('navigator', { getBattery: async () => battery })
  const run = tryTests({ BatteryDrainWeb }, { params: { ...params, drainingElements: {} } })
  await seconds(3)
  battery.level = 0.55
  await seconds(15)
  expect(await run.results).toMatchObject([{ result: Fail, metaData: { batteryDrained: 2 } }])
})

test('a look at the battery that fails is made again, but a phone that tells nothing is not tested for ever', async () => {
  const { loads, get, api } = phoneWith({ Level: 80, Status: 'discharging' })
  // Kept before it is replaced, so that the new implementations can still pass on the real
  // answers.
  const answer = get.getMockImplementation()
  const refuse = () => {
    throw new Error('busy')
  }
  let looks = 0
  get.mockImplementation((_, names) => {
    looks += 1
    // Calls 1, 4, 7 and so on fail, and a question for the model fails each time. The run has to
    // pass nonetheless.
    return looks % 3 === 1 || names[0] === 'model' ? refuse() : (answer?.(_, names) as never)
  })
  const run = tryTests({ BatteryDrain }, { params, api })
  await seconds(20)
  expect(await run.results).toMatchObject([{ result: Pass }])
  expect(loads).toEqual([{ isOver: true }])

  // A phone under load takes its time.
  const late = (answer: unknown) => new Promise(resolve => setTimeout(resolve, 7000, answer))
  // Each answer comes 7 seconds late, far longer than the pause between two looks, so the run gets
  // 50 seconds to finish.
  get.mockImplementation((_, names) => ({ promise: () => answer?.(_, names).promise().then(late) }) as never)
  const slow = tryTests({ BatteryDrain }, { params, api })
  await seconds(50)
  expect(await slow.results).toMatchObject([{ result: Pass }])

  // Nothing is ever emitted here, so the run has to give up by itself.
  get.mockReturnValue(new VantrelEmitter() as never)
  const silent = tryTests({ BatteryDrain }, { params, api })
  await seconds(16)
  expect(await silent.results).toMatchObject([{ result: Aborted }])
})

test('what a battery lost while the phone slept does not count', async () => {
  const { battery, loads, api } = phoneWith({ Level: 80, Status: 'discharging' })
  const webBattery = Object.assign(new EventTarget(), { charging: false, level: 0.8 })
  vi.stubGlobal('navigator', { getBattery: async () => webBattery })
  for (const Test of [BatteryDrain, BatteryDrainWeb]) {
    // Lowers both batteries alike, as one of the tests asks the phone and the other the browser.
    // Rounding to two digits keeps floating point remainders out of the level.
    const lose = (points: number) => {
      battery.Level = Number(battery.Level) - points
      webBattery.level = Number((webBattery.level - points / 100).toFixed(2))
    }
    const run = tryTests({ Test }, { params: { ...params, drainingElements: {} }, api })
    await seconds(5)
    // Moves the clock 20 minutes on without firing any timer, as if the phone had slept. Of the 6
    // points lost in all, the 5 from this gap must not count, which leaves 1.
    vi.setSystemTime(Date.now() + 20 * 60_000)
    lose(5)
    await seconds(14)
    lose(1)
    await seconds(3)
    expect(await run.results).toMatchObject([{ result: Pass, metaData: { batteryDrained: 1 } }])
  }
  expect(loads).toEqual([{ isOver: true }, { isOver: true }])
})

test('a charger interrupts the load, which begins anew once it is gone, or ends with the test', async () => {
  const { battery, loads, api } = phoneWith({ Level: 80, Status: 'discharging' })
  const run = tryTests({ BatteryDrain }, { params, api })
  await seconds(5)
  battery.Status = 'charging'
  await seconds(2)
  expect(loads).toEqual([{ isOver: true }])
  battery.Status = 'discharging'
  await seconds(1)
  fireEvent.click(screen.getByText('Retry'))
  await seconds(2)
  // The retry starts a second load and doesn't revive the first.
  expect(loads).toEqual([{ isOver: true }, { isOver: false }])
  run.notify('skip')
  expect(await run.results).toMatchObject([{ result: Skipped }])
  expect(loads).toEqual([{ isOver: true }, { isOver: true }])
})

test('a charger that stays and a battery that is too low are asked about', async () => {
  // Both things are wrong from the start, as 'full' counts as charging too. The charger is asked
  // about first, and the level only after that prompt has ended.
  const { battery, api } = phoneWith({ Level: 19, Status: 'full' })
  const run = tryTests({ BatteryDrain }, { params, api })
  await seconds(16)
  battery.Status = 'discharging'
  await seconds(1)
  fireEvent.click(screen.getByText('Retry'))
  await seconds(1)
  screen.getByText("Device's battery level is below the minimum required to run the test")
  fireEvent.click(screen.getByText('Skip'))
  expect(await run.results).toMatchObject([{ result: Skipped }])
  const prompts = run.told.filter(({ name }) => name === 'prompt').map(({ data }) => data as Record<string, string>)
  // Prompts that carry no action leave a space at the end of the text.
  expect(prompts.map(({ promptId, status, action = '' }) => `${promptId} ${status} ${action}`)).toEqual([
    'removeCharger start ',
    'removeCharger end ',
    'removeCharger start ',
    'removeCharger action retry',
    'removeCharger end ',
    'chargeBattery start ',
    'chargeBattery action skip',
    'chargeBattery end ',
  ])
})

test('a charger that is taken away and put back passes at once, one that only stays when the time is up', async () => {
  // Each row holds whether the charger is moved, then the results expected of WirelessCharging and
  // ChargingTestV2. They differ only where it stays in place.
  for (const [isMoved, wireless, kept] of [
    [true, Pass, Pass],
    [false, Fail, Pass],
  ] as const) {
    for (const [Test, result] of [
      [WirelessCharging, wireless],
      [ChargingTestV2, kept],
    ] as const) {
      const { battery, api } = phoneWith({ Status: 'charging' })
      const run = tryTests({ Test }, { api })
      await seconds(1)
      if (isMoved) battery.Status = 'discharging'
      await seconds(1)
      battery.Status = 'charging'
      await seconds(isMoved ? 1 : 30)
      // With an unmoved charger, ChargingTestV2 waits for this tap before it passes.
      if (!isMoved && Test === ChargingTestV2) fireEvent.click(screen.getByText('Next'))
      expect(await run.results).toMatchObject([{ result }])
    }
  }
})
