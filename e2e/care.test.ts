import { expect, test } from 'vitest'
import { startTests } from './choose-tests.ts'
import { openJourney } from './open-journey.ts'
import { tick } from './tick.ts'

test('room is made by deleting apps, but for those that the customer keeps', async () => {
  const { app, page } = await openJourney('Make room on my phone', {}, 'Worn Android')
  await app.getByRole('button', { name: 'Not now' }).click()
  const hidden = app.getByRole('dialog', { name: 'Your storage stays hidden' })
  await hidden.getByRole('button', { name: 'Allow' }).click()
  await app.getByRole('button', { name: 'Open settings' }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: /of 64 GB free/ }).waitFor()

  await app.getByRole('button', { name: /^Apps you use/ }).click()
  for (const name of ['Clips', 'Tunes']) await tick(app.getByRole('checkbox', { name }))
  await app.getByRole('button', { name: 'Delete selected apps' }).click()
  await page.getByRole('button', { name: "Don't allow" }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('dialog').getByText('Still on your phone: Clips').waitFor()
  await app.getByRole('button', { name: 'OK' }).click()
  await app.getByRole('checkbox', { name: 'Tunes' }).waitFor({ state: 'detached' })
  expect(await app.getByRole('checkbox', { name: 'Clips' }).isChecked()).toBe(true)

  const back = app.getByRole('button', { name: 'back', exact: true })
  await back.click()
  await app.getByRole('heading', { name: /of 64 GB free/ }).waitFor()
  await back.click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})

test('what drains the battery is switched off at once or one by one, and follows the phone', async () => {
  const { app, page } = await openJourney('Make my battery last', {}, 'Worn Android')
  await app.getByRole('button', { name: 'Open settings' }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: 'Make your battery last' }).waitFor()
  await app.getByRole('button', { name: 'Fix all' }).click()
  const brightness = app.getByRole('switch', { name: 'Auto brightness' })
  await expect.poll(() => brightness.isChecked()).toBe(true)
  const saver = app.getByRole('switch', { name: 'Battery saver' })
  await page.getByLabel('Power saving').check()
  await expect.poll(() => saver.isChecked()).toBe(true)
  await saver.click()
  await expect.poll(() => page.getByLabel('Power saving').isChecked()).toBe(false)
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})

test('a recommendation leads to what takes up the storage, and Back to the other recommendations', async () => {
  const { app, page } = await openJourney('Recommendations', {}, 'Worn Android')
  await app.getByRole('button', { name: 'Make room' }).click()
  await app.getByRole('button', { name: 'Open settings' }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: /of 64 GB free/ }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('button', { name: 'Make room' }).waitFor()
  await app.getByRole('heading', { name: 'Recommendations' }).waitFor()
})

test('an iPhone is tested by its maker, and then by the app', async () => {
  const { app } = await openJourney('Test my phone thoroughly', {}, 'iPhone')
  await app.getByRole('heading', { name: 'Is this your iPhone?' }).waitFor()
  expect(await app.getByLabel('IMEI').inputValue()).toBe('352908473100210')
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('heading', { name: 'Your iPhone is being tested' }).waitFor()
  await app.getByRole('heading', { name: 'Your results' }).waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('heading', { name: 'Test the whole phone' }).waitFor()
})

test('after a test of the battery, the app shows what drains it and saves power in every way', async () => {
  const { app, page } = await openJourney('Choose what to test', {}, 'Worn Android')
  const press = (name: string | RegExp) => app.getByRole('button', { name, exact: true }).click()
  await startTests(app, { Battery: 'Charge level' })
  await press(/^Needs attention/)
  await app.getByRole('button', { name: 'See what helps' }).last().click()

  await press('See what drains it')
  await press('Open settings')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: 'Make your battery last' }).waitFor()
  await press('back')
  await press('Do it for me')
  await press('Not now')
  await press('Do it for me')
  await press('Save power')
  await expect.poll(() => page.getByLabel('Power saving').isChecked()).toBe(true)
})
