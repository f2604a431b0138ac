import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('what the tests find is put right with a press, or step by step in the settings', async () => {
  const { app, page } = await openJourney('Test the whole phone', { bluetooth: false })
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  await app.getByRole('checkbox', { name: 'Clear all' }).click()
  await app.getByRole('checkbox', { name: 'Select all from Connections' }).click()
  await press(/^Screen and buttons/)
  await app.getByRole('checkbox', { name: 'Vibration' }).click()
  await press('Start testing')
  await press('Not now')
  await press("I'm ready")
  await page.getByRole('button', { name: "Doesn't work" }).click()

  await press('See what helps')
  await press('Turn on Bluetooth')
  await app.getByText('Done', { exact: true }).waitFor()
  expect(await page.getByLabel('Bluetooth').isChecked()).toBe(true)

  await press('Show me how')
  await press('Open settings')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await press('Start the guide')
  const settings = page.getByRole('dialog', { name: 'Settings' })
  await settings.getByText('Turn on Vibrate for calls.').waitFor()
  await settings.getByRole('button', { name: 'I have done all this' }).click()
  await app.getByRole('heading', { name: 'What you can do' }).waitFor()
})
