import { expect, test } from 'vitest'
import home from '../configuration/applications_user_mobile_dockyra.json'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

test('the focus and the title go with the page, and come back to where the customer left it', async () => {
  const journeys = home.journeys.map(journey =>
    journey.id === 'tutorials' ? { ...journey, handlerData: { flow: 'gone' } } : journey,
  )
  const { app } = await openPhone({ documents: straightHome({ journeys }) })
  const focused = app.locator(':focus')
  const title = () => app.locator('html').evaluate(({ ownerDocument }) => ownerDocument.title)
  const welcome = app.getByRole('heading', { name: 'How can we help?' })
  await welcome.waitFor()
  await expect.poll(() => focused.textContent()).toBe('How can we help?')
  expect(await title()).toBe('How can we help?')

  await app.getByRole('button', { name: 'Explore guides' }).click()
  await app.getByRole('dialog').getByRole('button', { name: 'Close' }).click()
  await welcome.waitFor()
  await expect.poll(() => focused.textContent()).toContain('Explore guides')
  expect(await focused.isVisible()).toBe(true)
})
