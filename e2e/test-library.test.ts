/*
 * Has the phone run tests by name over the app and checks what it hears of them. The names go into
 * a field beside the app, the tests draw in a container inside its frame, and the outcomes are
 * read on the page outside. One run is finished and one is left by the phone's Back, after which
 * the app must answer presses again.
 */
import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test('the phone has a customer test its sensors in front of the app, which is back afterwards', async () => {
  const { app, page } = await openPhone()
  const tests = app.locator('#dtl-container')
  const heard = page.getByLabel('What the phone hears')
  const run = async (name: string) => {
    await page.getByLabel('Test', { exact: true }).fill(name)
    await page.getByRole('button', { name: 'Run', exact: true }).click()
  }
  await app.getByRole('button', { name: 'Next' }).click()
  await page.getByText('Run a test').click()

  await run('Proximity (sensor_cover), AutoFingerprint')
  await tests.getByRole('button', { name: 'Start' }).click()
  await tests.getByText('Sensor Covered times: 0').waitFor()
  // Inert keeps presses and focus from the app while a test lies over it.
  expect(await app.locator('#main').evaluate(element => (element as HTMLElement).inert)).toBe(true)
  const hand = page.getByLabel('Hand over the sensor')
  // The box is ticked three times and cleared after each, ending with the sensor free.
  for (const isThere of [true, false, true, false, true, false]) await hand.setChecked(isThere)
  await tests.getByRole('button', { name: 'Next' }).click()
  await heard.getByText('Proximity: Pass').waitFor()
  await heard.getByText('AutoFingerprint: Pass').waitFor()

  await run('Proximity (sensor_cover)')
  await tests.getByRole('button', { name: 'Start' }).waitFor()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await heard.getByText('Proximity: Skipped').waitFor()
  await app.getByRole('button', { name: 'Next' }).click()
  await app.getByRole('button', { name: 'Get started' }).waitFor()
})
