import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('in the older look a worn phone says what is urgent, with articles on it and a cure', async () => {
  const { app, page } = await openJourney('Choose what to test', { look: 'orvalite' }, 'Worn Android')
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  const goBack = () => page.getByRole('button', { name: 'Back', exact: true }).click()
  const everything = app.getByRole('checkbox', { name: /^(Select|Clear) all$/ }).first()
  await everything.check()
  await everything.uncheck()
  await press('Battery')
  await app.getByRole('checkbox', { name: 'Charge level' }).check()
  await press(/^Start testing/)

  await press(/^Your results/)
  await press('Battery')
  await press('Charge your phone with care')
  await app.getByRole('heading', { name: 'Keep it cool' }).waitFor()
  await goBack()
  await press('Make your charge last longer')
  await press('Save power')
  await expect.poll(() => page.getByLabel('Power saving').isChecked()).toBe(true)
  await goBack()
  await app.getByRole('heading', { name: 'Battery' }).waitFor()
  await goBack()

  await press('Search for help')
  await app.getByRole('textbox').fill('battery')
  await press('Charge your phone with care')
  await app.getByRole('heading', { name: 'Keep it cool' }).waitFor()
  await goBack()
  await press('close search')
  await press(/^Your phone/i)
})
