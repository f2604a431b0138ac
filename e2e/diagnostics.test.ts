import { expect, test } from 'vitest'
import home from '../configuration/applications_user_mobile_dockyra.json'
import { startTests } from './choose-tests.ts'
import { straightHome } from './documents.ts'
import { openJourney } from './open-journey.ts'
import { openPhone } from './phone.ts'

test('a worn phone is tested with its owner, who cures what was found and is done', async () => {
  const { app, page } = await openJourney('Choose what to test', {}, 'Worn Android')
  await startTests(app, { Battery: 'Charge level', 'Screen and buttons': 'Vibration' })

  await app.getByRole('button', { name: "I'm ready" }).click()
  const vibration = page.getByRole('dialog', { name: 'Vibration' })
  await vibration.getByRole('button', { name: 'Works', exact: true }).click()

  await app.getByRole('heading', { name: 'Your results' }).waitFor()
  await app.getByRole('button', { name: /^Needs attention/ }).click()
  await app.getByRole('button', { name: 'Battery (1)' }).waitFor()
  await app.getByRole('button', { name: 'See what helps' }).last().click()
  const powerSaving = page.getByLabel('Power saving')
  expect(await powerSaving.isChecked()).toBe(false)
  await app.getByRole('button', { name: 'Save power' }).click()
  await app.getByText('Did this help?').waitFor()
  expect(await powerSaving.isChecked()).toBe(true)

  await app.getByRole('button', { name: "Yes, I'm done" }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})

test('home is in reach while the phone is tested, and there as it was', async () => {
  const appBarSettings = { ...home.appBarSettings, homeButton: { show: true } }
  const { app, page } = await openPhone({ look: 'default', documents: straightHome({ appBarSettings }) })
  await app.getByRole('button', { name: 'Fix an issue' }).click()
  await app.getByRole('button', { name: 'Test the whole phone' }).click()
  await app.getByRole('checkbox', { name: 'Clear all' }).uncheck()
  await app.getByRole('checkbox', { name: /from System/ }).check()
  // One of the tests asks the cloud, which takes its time.
  await page.route('**/cloud/**', () => {})
  await app.getByRole('button', { name: /^Start testing/ }).click()
  await app.getByRole('heading', { name: "We're testing your phone" }).waitFor()
  await app.getByRole('button', { name: 'Home', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  await app.getByRole('button', { name: 'Run a quick check' }).click({ trial: true })
})
