/*
 * Reads the phone's history in one session, with its filters, order and pages, and then restarts
 * the app without any connection to see the message for a failed load.
 */
import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

test("a customer reads what their phone went through, and is told when that can't be loaded", async () => {
  const { app, page, restart } = await openJourney("My phone's history")
  await app.getByRole('button', { name: 'Health check' }).click()
  await app.getByRole('img', { name: /^Apps .* Free/ }).waitFor()
  await app.getByRole('button', { name: 'Quick check' }).click()
  await app.getByRole('button', { name: /^Tests/ }).click()
  await app.getByText('Failed', { exact: true }).waitFor()
  // This picture belongs to the health check, so its absence shows that the list now holds to the
  // chosen filter.
  await app.getByRole('img', { name: /^Apps/ }).waitFor({ state: 'detached' })

  await app.getByRole('button', { name: 'Date' }).click()
  await app.getByRole('menuitem', { name: 'Result' }).click()
  await app.getByRole('button', { name: 'Go to page 2' }).click()
  await app.getByRole('button', { name: /Erasing the phone.*Failed/ }).waitFor()
  await page.getByRole('button', { name: 'Back', exact: true }).click()

  await restart()
  // Both ways to the network have to be off, and before the history is opened, for its loading to
  // fail.
  await page.getByLabel('Wi-Fi', { exact: true }).uncheck()
  await page.getByLabel('Mobile network').uncheck()
  await app.getByRole('button', { name: 'Menu' }).click()
  await app.getByRole('button', { name: "My phone's history" }).click()
  await app.getByRole('heading', { name: "Your history couldn't be loaded" }).waitFor()
  await app.getByRole('button', { name: 'Done' }).click()
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})
