import { expect, test } from 'vitest'
import { straightHome } from './documents.ts'
import { openJourney } from './open-journey.ts'
import { openPhone } from './phone.ts'

test('the focus and the title go with the page, and come back to where the customer left it', async () => {
  const { app } = await openPhone({ documents: straightHome() })
  const focused = app.locator(':focus')
  const title = () => app.locator('html').evaluate(({ ownerDocument }) => ownerDocument.title)
  const welcome = app.getByRole('heading', { name: 'How can we help?' })
  await welcome.waitFor()
  await expect.poll(() => focused.textContent()).toBe('How can we help?')
  expect(await title()).toBe('How can we help?')

  await app.getByRole('button', { name: 'Explore guides' }).click()
  await app.getByRole('heading', { name: 'Guides' }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await welcome.waitFor()
  await expect.poll(() => focused.textContent()).toContain('Explore guides')
  expect(await focused.isVisible()).toBe(true)
})

test('a page begins at its heading, also where that comes with markup', async () => {
  const { app } = await openJourney('Recommendations')
  await app.getByRole('heading', { name: "You're all done!" }).waitFor()
  await expect.poll(() => app.locator(':focus').textContent()).toContain("You're all done!")
})
