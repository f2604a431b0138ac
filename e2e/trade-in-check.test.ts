/*
 * Follows the trade-in check for customers and for a clerk, changing the simulated phone from
 * outside while the app is open. Controls found on `page` belong to the phone and those on `app`
 * to the pages under test, so 'Back' and 'back' are two different buttons. The tests cover a phone
 * that is taken after its locks come off, one that is refused, and a clerk who has to type in the
 * store.
 */
import { expect, test } from 'vitest'
import { LocationMode } from '#native/services'
import { openJourney } from './open-journey.ts'
import { giveDetails } from './sell-phone.ts'

test('a customer finds out that their phone can be traded in', async () => {
  const phone = await openJourney('Can I trade in my phone?', { resetLock: true })
  const { app, page } = phone
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const reads = (name: string) => app.getByRole('heading', { name }).waitFor()
  // Waiting for the question first keeps a press from landing on the page before, whose answers
  // can have the same names.
  const answer = async (question: string, option: string) => {
    await reads(question)
    await press(option)
    await press('Continue')
  }
  await reads("Your phone's IMEI")
  // The number is polled, as it may come into the field after the heading is there.
  await expect.poll(() => app.getByLabel('IMEI').inputValue()).toBe('354078122334012')
  await press('Check this phone')
  await press('What counts as a crack?')
  await reads('Cracks and scratches')
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await answer('Is the screen free of cracks?', 'Yes')
  await reads('Is the case straight')
  await press('back')
  // Going back lets the first answer be changed from Yes to No, and the phone is still taken in
  // the end.
  await answer('Is the screen free of cracks?', 'No')
  await answer('Is the case straight', 'Yes')

  await reads('Remove your screen lock')
  await page.getByText('Locks and cards').click()
  // Clearing the box is enough to bring the next page, with no press in the app.
  await page.getByLabel('Screen lock').uncheck()
  await reads('Take your account off the phone')
  await page.getByLabel('Reset lock').uncheck()
  await answer('Has your phone stayed dry?', 'Yes, always')
  await giveDetails(phone)
  await reads('Yes, we take your phone')
  await press('Done')
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})

test('a stolen phone is refused, and a check that the network cut short can go on', async () => {
  const phone = await openJourney('Can I trade in my phone?', { screenLock: false, hidesImei: true })
  const { app, page, errors } = phone
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  await app.getByLabel('IMEI').fill('490154203237518')
  await page.getByLabel('Airplane mode').check()
  await page.getByLabel('Wi-Fi', { exact: true }).uncheck()
  await press('Check this phone')
  await app.getByRole('heading', { name: 'Something went wrong' }).waitFor()
  // Airplane mode stays on: Wi-Fi alone brings the connection back.
  await page.getByLabel('Wi-Fi', { exact: true }).check()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await press('Check this phone')
  await app.getByText('This phone was reported lost or stolen').waitFor()
  await press('Check again')
  await app.getByRole('heading', { name: "Your phone's IMEI" }).waitFor()
  // The number was another phone's, and the history is this one's.
  await press('back')
  await press('Menu')
  await press("My phone's history")
  await app
    .getByRole('button', { name: /^Repair/ })
    .first()
    .waitFor()
  // Setting the length empties the array itself, so whatever else holds it sees it empty too.
  errors.length = 0
})

test("a clerk's store is found by its place, or else by its number", async () => {
  const { app, page } = await openJourney("Check a customer's phone", { location: LocationMode.Off })
  await app.getByRole('button', { name: 'Continue', exact: true }).click()
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  // This number leads to 'Try again', the second one to the IMEI page.
  await app.getByLabel('Store number').fill('LDN999')
  await app.getByRole('button', { name: 'Continue', exact: true }).click()
  await app.getByRole('button', { name: 'Try again' }).click()
  await app.getByLabel('Store number').fill('LDN014')
  await app.getByRole('button', { name: 'Continue', exact: true }).click()
  await app.getByRole('heading', { name: "Your phone's IMEI" }).waitFor()
})
