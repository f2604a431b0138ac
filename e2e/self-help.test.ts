import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test('a customer reads a guide, watches its video and finds another one, also without a network', async () => {
  const { app, page } = await openPhone({ configuration: 'everyJourney' })
  const goBackTo = async (heading: string) => {
    await app.getByRole('button', { name: 'back', exact: true }).click()
    await app.getByRole('heading', { name: heading }).waitFor()
  }
  await app.getByRole('button', { name: 'Explore guides' }).click()
  const seeAll = app.getByRole('button', { name: 'See all Battery and charging' })
  await seeAll.click()
  // The guide's button stands on both pages.
  await seeAll.waitFor({ state: 'hidden' })
  await app.getByRole('button', { name: 'Open guide Make your battery last longer' }).click()
  await app.getByRole('button', { name: 'Watch the video' }).click()
  await app.locator('video').waitFor()
  await goBackTo('Turn on power saving')
  await app.getByRole('button', { name: 'Hide pictures' }).click()
  await app.getByRole('img', { name: 'Battery, Power saving' }).waitFor({ state: 'hidden' })
  await app.getByRole('button', { name: 'Next' }).click()
  await app.getByRole('heading', { name: 'Dim the screen' }).waitFor()
  await app.getByRole('button', { name: 'Next' }).click()
  await app.getByRole('button', { name: '4/5' }).click()
  await app.getByRole('button', { name: 'tell us more' }).waitFor()
  await goBackTo('Battery and charging')
  await goBackTo('Get more out of your phone')

  await page.getByRole('checkbox', { name: 'Wi-Fi' }).uncheck()
  await page.getByLabel('Mobile network').uncheck()
  await app.getByRole('textbox', { name: 'Search guides' }).fill('lost')
  await app.getByRole('button', { name: 'Find a lost phone' }).click()
  await app.getByText("We couldn't load this guide").waitFor()
  await page.getByRole('checkbox', { name: 'Wi-Fi' }).check()
  await app.getByRole('button', { name: 'Try again' }).click()
  await app.getByRole('heading', { name: 'Prepare today' }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('button', { name: 'Find a lost phone' }).waitFor()
  await goBackTo('Get more out of your phone')
  await goBackTo('How can we help?')
})

test('a customer says what is wrong, or looks for it', async () => {
  const { app } = await openPhone({ configuration: 'everyJourney' })
  await app.getByRole('button', { name: 'Fix an issue' }).click()
  await app.getByRole('button', { name: 'Battery' }).click()
  await app.getByRole('button', { name: 'The battery runs down fast' }).click()
  await app.getByRole('heading', { name: "Let's run 3 tests to find out what's wrong" }).waitFor()
  await app.getByRole('button', { name: 'Not now' }).click()
  await app.getByRole('heading', { name: "Battery: what's wrong?" }).waitFor()
  await app.getByRole('button', { name: 'Something else' }).click()
  await app.getByRole('textbox').fill('ring')
  await app.getByRole('button', { name: 'The phone does not ring' }).waitFor()
  expect(await app.getByRole('button', { name: 'The phone gets hot' }).count()).toBe(0)
  for (const heading of ["Battery: what's wrong?", 'What do you need help with?', 'How can we help?']) {
    await app.getByRole('button', { name: 'back', exact: true }).click()
    await app.getByRole('heading', { name: heading }).waitFor()
  }
})
