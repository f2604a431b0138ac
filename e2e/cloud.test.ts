import { test } from 'vitest'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

test.each([
  { phone: 'Worn Android', model: 'Corvane Three', software: 'Update available' },
  { phone: 'Healthy Android', model: 'Aldermoor Seven', software: 'Up to date' },
] as const)('the home screen of a $phone says $software', async ({ phone, model, software }) => {
  const { app } = await openPhone({ documents: straightHome() }, phone)
  const panel = app.getByRole('button', { name: model })
  // It opens by itself only over what was known before the page was there.
  if ((await panel.getAttribute('aria-expanded')) === 'false') await panel.click()
  await app.getByText(software).filter({ visible: true }).waitFor()
})

test('whatever the cloud answers, a customer reads that it failed, and gets back', async () => {
  const { app, page, errors } = await openPhone({ configuration: 'everyJourney' })
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const start = async (journey: string) => {
    await press('Menu')
    await press(journey)
  }
  const answers = [
    { contentType: 'text/html', body: '<h1>Sign in to the Wi-Fi</h1>' },
    { contentType: 'application/json', body: JSON.stringify({ data: null }) },
  ]
  for (const answer of answers) {
    await page.route('**/cloud/**', route => route.fulfill(answer))
    await start("My phone's history")
    await app.getByRole('heading', { name: "Your history couldn't be loaded" }).waitFor()
    await press('Done')

    await start("Look up a store's repairs")
    await app.getByLabel('All repairs of a store').fill('brs-02')
    await press('Show them')
    await app.getByText("The repairs couldn't be loaded").waitFor()
    await press('back')

    await press('Explore guides')
    await app.getByText("We couldn't load the guides").waitFor()
    await press('Cancel')
    await app.getByRole('textbox', { name: 'Search guides' }).fill('lost')
    await app.getByText("We couldn't search").waitFor()
    await press('back')
    await press('back')
    await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
    await page.unroute('**/cloud/**')
  }
  errors.length = 0
})
