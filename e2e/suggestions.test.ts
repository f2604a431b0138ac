/*
 * Fails the vibration test by hand and follows the help that comes after it, up to the question
 * whether it helped. The way to the guide is begun three times: turned down, interrupted by the
 * phone's settings, and then taken.
 */
import { test } from 'vitest'
import { startTests } from './choose-tests.ts'
import { openJourney } from './open-journey.ts'

test('a fault that the customer has to mend in the settings comes with a guide through them', async () => {
  const { app, page } = await openJourney('Choose what to test')
  // Names match in part here, so `first()` settles it where several buttons fit.
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  await startTests(app, { 'Screen and buttons': 'Vibration' })
  await press("I'm ready")
  await page.getByRole('button', { name: "Doesn't work" }).click()

  await press('See what helps')
  await press('Show me how')
  await press('Not now')
  await press('Show me how')
  await press('Open settings')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  // Once access is allowed, the guide itself is on offer.
  await app.getByRole('button', { name: 'Start the guide' }).waitFor()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await press('Show me how')
  await press('Start the guide')
  const settings = page.getByRole('dialog', { name: 'Settings' })
  await settings.getByText('Turn on Vibrate for calls.').waitFor()
  await settings.getByRole('button', { name: 'I have done all this' }).click()
  await app.getByText('Did this help?').waitFor()
})
