import { expect, test } from 'vitest'
import { deferred } from '#shared'
import { openPhone } from './phone.ts'

test('a phone is erased once it is free and the time to think again is over, and gets no certificate with its card in', async () => {
  const { app, page } = await openPhone({ configuration: 'everyJourney', resetLock: true })
  await app.getByRole('button', { name: 'Menu' }).click()
  await page.clock.install()
  await app.getByRole('button', { name: 'Erase this phone' }).click()
  await app.getByRole('button', { name: "I can't remove it" }).click()
  await app.getByText('Nothing is erased yet').waitFor()
  await page.clock.runFor(4000)
  await app.getByText('Nothing was erased').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()

  await page.getByText('Locks and cards').click()
  await page.getByLabel('Reset lock').uncheck()
  await app.getByRole('button', { name: 'Menu' }).click()
  await app.getByRole('button', { name: 'Erase this phone' }).click()
  await app.getByRole('button', { name: 'Leave them in' }).click()
  await app.getByText('Nothing is erased yet').waitFor()
  await page.clock.runFor(4000)
  await app.getByRole('button', { name: 'Erase everything' }).click()
  await app.getByRole('button', { name: 'Stop, keep my things' }).waitFor()
  const records = deferred()
  await page.route('**/cloud/logRecords', async route => {
    await records.promise
    await route.continue()
  })
  await page.clock.runFor(7000)
  await app.getByText('Your phone is empty').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('The result is on its way').waitFor()
  records.resolve()
  await app.getByText('Everything on the phone was erased.').waitFor()
  expect(await app.getByText('Nothing on it can be restored').count()).toBe(0)

  await app.getByRole('button', { name: 'Menu' }).click()
  await app.getByRole('button', { name: 'Certify an empty phone' }).click()
  await app.getByLabel('IMEI or serial number').fill('354078122334012')
  await app.getByRole('button', { name: 'Show the certificate' }).click()
  await app.getByText('Take out its SIM and memory cards').waitFor()
})
