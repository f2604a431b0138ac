import { addDays, format } from 'date-fns'
import { expect, test } from 'vitest'
import { BatteryHealth, StorageKind } from '#device'
import { registerFlow } from '../../hooks/hooks.testing.ts'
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

/** What the panel tells when the home screen opens, and once the cloud has answered too. */
async function panelOf(apis: Parameters<typeof startApp>[0] = {}) {
  const app = startApp({ remembers: laterStart(), ...apis })
  const home = await app.sees('MobileDockyra')
  const opened = home.input.devicePanelOptions
  const panel = await eventually(() => {
    const { devicePanelOptions } = home.input
    if (!devicePanelOptions?.sections.every(({ caption }) => caption !== undefined)) throw new Error('still asking')
    return devicePanelOptions
  })
  return { app, home, opened, panel, sections: panel.sections.map(({ status, caption }) => [status, caption]) }
}

test('the panel tells of a phone in good health, and of its software once the cloud has answered', async () => {
  const due = `Due by ${format(addDays(new Date(), 5), 'd MMMM')}`
  const { opened, panel, sections } = await panelOf({
    apis: { power: power(BatteryHealth.Good, 2), storage: storage(109) },
  })
  expect(opened?.sections.map(({ caption }) => caption)).toEqual(['Good', undefined, due, '10%'])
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
    ['error', 'Due now'],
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

test('an iPhone has no section for its battery, and hardly any free storage is an alert', async () => {
  const { panel } = await panelOf({ os: 'ios', apis: { storage: storage(5) } })
  expect(panel.sections.map(({ type }) => type)).toEqual([
    'isUpToDate',
    'powerLastRebootTime',
    'storageInternalDetails',
  ])
  expect(panel.sections.at(-1)).toMatchObject({ status: 'error', caption: '0%', visible: true })
})

test.each(['a journey over it', 'a part of the landing page', 'another app'])(
  'the panel tells how the phone is after %s, and leaves what it cannot read then',
  async way => {
    registerFlow('exploreDeviceContent', async () => ({}))
    let free = 20
    let health = () => answer(BatteryHealth.Dead)
    const { app, home } = await panelOf({
      apis: {
        power: { getBatteryHealth: () => health(), getTimeSinceReboot: () => answer(day) },
        storage: { getStorageUsageInfo: () => storage(free).getStorageUsageInfo() },
      },
      document: { journeys: [{ id: 'tidy', caption: 'Tidy up', handlerData: { flow: 'tidy' }, secondary: true }] },
      journeys: { tidy: async () => ({}) },
    })
    const intro = await app.sees('DeviceCareIntro')
    const captions = () => home.input.devicePanelOptions?.sections.map(({ caption }) => caption)
    expect(captions()).toEqual(['Needs care', 'Up to date', expect.any(String), '2%'])
    free = 340
    health = () => failure('busy')
    if (way === 'another app') home.event('refresh')
    else if (way === 'a journey over it') home.event('journeySelected', { journeyId: 'tidy' })
    else intro.event('explore')
    await eventually(() => expect(captions()).toEqual(['Needs care', 'Up to date', expect.any(String), '34%']))
    expect(app.records.filter(({ type }) => type === 'device_hub_alerts')).toHaveLength(1)
  },
)
