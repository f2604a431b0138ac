import { addDays, format } from 'date-fns'
import { expect, test } from 'vitest'
import { BatteryHealth, StorageKind } from '#device'
import { answer, failure } from '../../toolkit/stage.testing.ts'
import { eventually, laterStart, startApp } from '../home.testing.ts'

const day = 24 * 60 * 60 * 1000
const storage = (free: number) => ({
  getStorageUsageInfo: () => answer({ [StorageKind.Internal]: { used: 0, free, total: 1000 } }),
})
const power = (health: BatteryHealth, daysUp: number) => ({
  getBatteryHealth: () => answer(health),
  getTimeSinceReboot: () => answer(daysUp * day),
})

async function panelOf(apis: Parameters<typeof startApp>[0] = {}) {
  const app = startApp({ remembers: laterStart(), ...apis })
  const home = await app.sees('MobileDockyra')
  const panel = await eventually(() => home.input.devicePanelOptions ?? Promise.reject(new Error('no panel')))
  return { app, home, panel, sections: panel.sections.map(({ status, caption }) => [status, caption]) }
}

test('the panel tells of a phone in good health', async () => {
  const due = format(addDays(new Date(), 5), 'MM/dd/yy')
  const { panel, sections } = await panelOf({ apis: { power: power(BatteryHealth.Good, 2), storage: storage(109) } })
  expect(sections).toEqual([
    ['OK', 'Good'],
    ['OK', 'Up to date'],
    ['OK', due],
    ['OK', '10%'],
  ])
  expect(panel).toMatchObject({ state: 'open_on_error', actions: [{ journeyId: 'healthcheckRecommendations' }] })
})

test('what needs attention is an alert, and what the phone keeps to itself hides nothing else', async () => {
  const { app, home, sections } = await panelOf({
    apis: {
      power: { getBatteryHealth: () => failure('busy'), getTimeSinceReboot: () => answer(8 * day) },
      storage: storage(99),
    },
  })
  expect(sections).toEqual([
    ['unknown', ''],
    ['OK', 'Up to date'],
    ['error', 'Overdue'],
    ['error', '9%'],
  ])
  expect(home.input.devicePanelOptions?.sections.map(({ visible }) => visible)).toEqual([false, true, true, true])
  expect(home.input.isNotificationsEnabled).toBe(true)
  expect(app.records).toContainEqual(
    expect.objectContaining({
      type: 'device_hub_alerts',
      data: { alerts: ['powerLastRebootTime', 'storageInternalDetails'] },
    }),
  )
})

test('an iPhone has no section for its battery, and one without free space to speak of none for its storage', async () => {
  const { panel } = await panelOf({ os: 'ios', apis: { storage: storage(9) } })
  expect(panel.sections.map(({ type, visible }) => [type, visible])).toEqual([
    ['isUpToDate', true],
    ['powerLastRebootTime', true],
    ['storageInternalDetails', false],
  ])
})
