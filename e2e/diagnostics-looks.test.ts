import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'
import { tick } from './tick.ts'

test('in the look of stores, a test leads to what was found in a category, and what helps there', async () => {
  const { app, page } = await openJourney('Choose what to test', { look: 'tessaline' }, 'Worn Android')
  const press = (name: string | RegExp) => app.getByRole('button', { name }).click()
  await app.getByRole('button', { name: 'Start testing' }).waitFor()
  // All is ticked at first.
  for (const box of await app.getByRole('checkbox').all()) await box.uncheck()
  await press(/^Battery /)
  await tick(app.getByRole('checkbox', { name: 'Charge level' }))
  await press('Start testing')

  await app.getByRole('heading', { name: 'Your results' }).waitFor()
  await press(/^Battery: /)
  await press('Save power')
  await expect.poll(() => page.getByLabel('Power saving').isChecked()).toBe(true)
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await app.getByRole('heading', { name: 'Your results' }).waitFor()
})
