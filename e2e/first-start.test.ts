import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test('a new customer is introduced once, and then finds device care on the home screen', async () => {
  const { app, page, restart } = await openPhone()
  await app.getByRole('heading', { name: 'Your phone, well looked after' }).waitFor()
  const next = app.getByRole('button', { name: 'Next' })
  await next.click()
  await next.click()
  await app.getByRole('button', { name: 'Get started' }).waitFor()
  // The phone's own Back leads to the slide before.
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await next.click()
  await app.getByRole('button', { name: 'Get started' }).click()
  await app.getByRole('button', { name: 'Continue' }).click()
  const refuse = page.getByRole('button', { name: "Don't allow" })
  await refuse.waitFor()
  const explanation = app.getByRole('heading', { name: 'With your permission' })
  expect(await explanation.isVisible(), 'explained while the phone asks').toBe(true)
  await refuse.click()

  const welcome = app.getByRole('heading', { name: 'How can we help?' })
  await welcome.waitFor()
  for (const tile of ['Fix an issue', 'Run a quick check', 'Explore guides']) {
    expect(await app.getByRole('button', { name: tile }).isVisible(), tile).toBe(true)
  }

  await restart()
  await welcome.waitFor()
  expect(await explanation.isVisible(), 'asked again').toBe(false)
  await app.getByRole('button', { name: 'Menu' }).click()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  await app.getByRole('dialog').waitFor({ state: 'detached' })
})
