import { expect, test } from 'vitest'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

test('a screen whose code did not come is asked for again, at an address that the browser has not given up', async () => {
  const { app, page, errors } = await openPhone({ documents: straightHome() })
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  let isOut = true
  const code = /\/assets\/tutorials-[\w-]{8}\.js/
  await page.route(code, (route, request) =>
    isOut || !request.url().includes('again') ? route.abort() : route.continue(),
  )
  await app.getByRole('button', { name: 'Explore guides' }).click()
  const tryAgain = app.getByRole('button', { name: 'Try again' })
  await tryAgain.waitFor()
  isOut = false
  await tryAgain.click()
  await app.getByRole('heading', { name: 'Get more out of your phone' }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
  expect(errors.splice(0).join()).toContain('tutorials')
})
