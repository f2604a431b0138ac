import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a phone is erased once the time to think again is over, and its history says so', async () => {
  const { app, page } = await openJourney('Erase this phone')
  await page.clock.install()
  await app.getByText('Nothing is erased yet').waitFor()
  await page.clock.runFor(4000)
  await app.getByRole('button', { name: 'Erase everything' }).click()
  await app.getByRole('button', { name: 'Stop, keep my things' }).waitFor()
  await page.clock.runFor(7000)
  await app.getByText('Your phone is empty').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('Everything on the phone was erased.').waitFor()
})
