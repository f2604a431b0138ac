/*
 * Follows a customer who cares for the phone, by its recommendations and by a quick check. `app`
 * finds what the app shows, and `page` what the simulated phone around it shows, such as its
 * settings and its question for permission. Each wait for a heading or button also proves that the
 * step before it has worked.
 */
import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a recommendation cures the phone with one press, once that is allowed', async () => {
  const { app, page } = await openJourney('Recommendations', {}, 'Worn Android')
  for (const advice of ['Your storage is almost full', 'Time for a restart', 'Set up a screen lock']) {
    await app.getByRole('heading', { name: advice }).waitFor()
  }
  const turnOn = app.getByRole('button', { name: 'Turn on auto brightness' })
  await turnOn.click()
  // Declining first must change nothing and leave the recommendation in place, since the same
  // button is pressed again below.
  await app.getByRole('button', { name: 'Not now' }).click()
  await app.getByRole('dialog', { name: 'Nothing was changed' }).getByRole('button', { name: 'OK' }).click()

  await turnOn.click()
  await app.getByRole('button', { name: 'Open settings' }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await app.getByRole('heading', { name: 'Done: Turn on auto brightness' }).waitFor()
  // The focus may move a little after the heading appears, so this is polled.
  await expect.poll(() => app.locator(':focus').textContent()).toBe('There is an update for your phone')

  const setLock = app.getByRole('button', { name: 'Set a screen lock' })
  const leaveSettings = page.getByRole('button', { name: 'Back to the app' })
  // Leaving the settings without a lock must keep the advice. Only the second visit, which sets
  // one, makes its button go.
  await setLock.click()
  await leaveSettings.click()
  await setLock.click()
  await page.getByRole('dialog').getByLabel('Screen lock').check()
  await leaveSettings.click()
  await setLock.waitFor({ state: 'detached' })
  await app.getByRole('button', { name: 'Done' }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})

test('a check of the phone follows it, leads to its tests and back to the same page', async () => {
  const { app, page } = await openJourney('Quick check')
  await app.getByRole('button', { name: 'Not now' }).click()
  const done = app.getByRole('button', { name: 'Done' })
  await done.waitFor()
  await app.getByRole('button', { name: /^Network.*Good/ }).click()
  // The phone changes while the page on its network is open, and the app must notice without a new
  // check.
  await page.getByLabel('Airplane mode').check()
  await app.getByText('Needs care').waitFor()

  await app.getByRole('button', { name: 'Test the whole phone' }).click()
  await app.getByRole('button', { name: 'Start testing' }).waitFor()
  const back = app.getByRole('button', { name: 'back', exact: true })
  await back.click()
  await app.getByRole('heading', { name: 'Network' }).waitFor()
  // Going back retraces the way: from the tests to the network page, then to the overview with its
  // new result, then home.
  await back.click()
  await app.getByRole('button', { name: /^Network.*Needs care/ }).waitFor()
  await back.click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})
