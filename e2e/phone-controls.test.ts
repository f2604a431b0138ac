import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'
import { openPhone } from './phone.ts'

test('without a connection the app leads to the settings of the phone, and goes on once there is one', async () => {
  const { app, page } = await openPhone({ airplaneMode: true })
  await app.getByRole('heading', { name: 'No connection' }).waitFor()
  await app.getByRole('button', { name: 'Settings' }).click()

  const settings = page.getByRole('dialog')
  await settings.getByLabel('Airplane mode').uncheck()
  await settings.getByRole('button', { name: 'Back to the app' }).click()
  await app.getByRole('heading', { name: 'Your phone, well looked after' }).waitFor()
})

test('another phone takes the place of this one, and the app starts there as new', async () => {
  const { app, page } = await openPhone()
  const passIntroduction = async () => {
    for (const name of ['Next', 'Next', 'Get started']) await app.getByRole('button', { name }).click()
  }
  await passIntroduction()
  await page.getByRole('button', { name: 'Worn Android' }).click()
  await passIntroduction()
  expect(await page.getByRole('slider', { name: 'Level' }).inputValue()).toBe('18')
})

test('the phone asks for a permission over the app, and remembers the answer', async () => {
  const { app, page } = await openPhone()
  for (const name of ['Next', 'Next', 'Get started', 'Continue']) await app.getByRole('button', { name }).click()
  await page.getByRole('alertdialog').getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  expect(await page.getByLabel('Post notifications').inputValue()).toBe('granted')
})

test('with every journey, the home screen opens at once and its menu leads to whatever the app can do', async () => {
  const { app, page } = await openPhone()
  await page.getByLabel('Configuration').selectOption('Every journey')
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  const { app: another } = await openJourney('Read the terms')
  await another.getByRole('heading', { name: 'Terms of use' }).waitFor()
})
