import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a fault that the customer has to mend in the settings comes with a guide through them', async () => {
  const { app, page } = await openJourney('Choose what to test')
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  const everything = app.getByRole('checkbox', { name: /^(Select|Clear) all$/ })
  await everything.check()
  await everything.uncheck()
  await press(/^Screen and buttons/)
  await app.getByRole('checkbox', { name: 'Vibration', exact: true }).check()
  await press('Start testing')
  await press("I'm ready")
  await page.getByRole('button', { name: "Doesn't work" }).click()

  await press('See what helps')
  await press('Show me how')
  await press('Open settings')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await press('Start the guide')
  const settings = page.getByRole('dialog', { name: 'Settings' })
  await settings.getByText('Turn on Vibrate for calls.').waitFor()
  await settings.getByRole('button', { name: 'I have done all this' }).click()
  await app.getByText('Did this help?').waitFor()
})
