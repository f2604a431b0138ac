/*
 * Plays a customer looking for a store and a clerk taking back a purchase, by pressing what the
 * app shows. The first test looks at the stores twice, once with the map's requests let through
 * and once with them cut off, so the route may be blocked only after the first look. The second
 * walks a fixed row of pages to its end and back to the start.
 */
import { expect, test } from 'vitest'
import { straightHome } from './documents.ts'
import { openJourney } from './open-journey.ts'
import { openPhone } from './phone.ts'

test('a customer finds a store, is led there, and hears when the map cannot be loaded', async () => {
  const { app, page, errors } = await openPhone({ documents: straightHome() })
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const look = async () => {
    await press('Menu')
    await press('Find a store')
  }
  await look()
  await app.getByRole('heading', { name: 'Find a store', level: 2 }).waitFor()
  await press('Kintavo Strand')
  await app.getByRole('link', { name: 'Directions' }).first().click()
  await page.getByText('https://www.kintavo.example/stores/strand/directions').waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  // The list has to be gone before the second look, or a press could meet the page that is
  // closing.
  await app.getByText('Kintavo Strand').waitFor({ state: 'detached' })

  await page.route('**/storeMap/**', route => route.abort())
  await look()
  await app.getByText("That didn't work").waitFor()
  await press('Close')
  // Reading with splice also empties the array, so the error provoked here is not left in it.
  expect(errors.splice(0).join()).toContain('map of stores')
})

test('a store takes a device back: it is looked at and tested, and the clerk reads what becomes of it', async () => {
  const { app } = await openJourney('Take a purchase back')
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  await app.getByLabel('Receipt number').fill('KT-12')
  await press('Continue')
  for (const question of ['Is it undamaged?', 'Is everything in the box?']) {
    // Both questions have the same buttons, so the text tells that the right page is up before Yes
    // is pressed.
    await app.getByText(question).waitFor()
    await press('Yes')
    await press('Continue')
  }
  await app.getByText('Your results').waitFor()
  await press('Continue')
  await app.getByText('Put it back on the shelf.').waitFor()
  await app.getByText(/Reference: KT\d+/).waitFor()
  await press('Done')
  await app.getByText('How can we help?').waitFor()
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})
