/*
 * Goes through the older look, which leads from test results to articles by category, and then
 * finds the same article by a search. `press` and `sees` take the first match, as a name may occur
 * more than once.
 */
import { expect, test } from 'vitest'
import { startTests } from './choose-tests.ts'
import { openJourney } from './open-journey.ts'

test('in the older look customers find articles and a cure in a category, and more by a search', async () => {
  const { app, page } = await openJourney('Choose what to test', { look: 'orvalite' }, 'Worn Android')
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  const sees = (name: string) => app.getByRole('heading', { name, exact: true }).first().waitFor()
  await startTests(app, { Battery: 'Charge level' })

  await press(/^Your results/)
  await press('Battery')
  await press('Charge your phone with care')
  await sees('Keep it cool')
  await press('back')
  await press('Make your charge last longer')
  await press('Save power')
  // The switch belongs to the phone's settings outside the app, so it proves that the cure reached
  // the phone.
  await expect.poll(() => page.getByLabel('Power saving').isChecked()).toBe(true)
  await press('back')
  await sees('Battery')
  await press('back')
  // There are articles on what was not tested, too.
  await press('Connections')
  await app.getByRole('button', { name: 'Share your connection' }).waitFor()
  await press('back')
  await app.getByRole('button', { name: 'Connections' }).waitFor()
  await press('back')

  await press('Search for help')
  await app.getByRole('textbox').fill('battery')
  await press('Charge your phone with care')
  await sees('Keep it cool')
  // This is the phone's own Back button, not the app's `back` that is pressed above.
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await press('Close the search')
  await press(/^Your phone/i)
})
