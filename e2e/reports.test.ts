import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test("the report of a session reaches the customer's mail, and paper", async () => {
  const { app, page } = await openJourney("See your phone's history")
  await app.getByRole('button', { name: 'Health check' }).click()
  const askFor = async (address: string) => {
    await app.getByRole('button', { name: 'E-mail report' }).click()
    await app.getByLabel('E-mail address').fill(address)
    await app.getByRole('button', { name: 'Send', exact: true }).click()
  }
  await askFor('robin@nowhere.example')
  await app.getByText("We couldn't reach this email address.").waitFor()
  await app.getByRole('button', { name: 'Close' }).click()
  await askFor('robin@example.com')
  await app.getByText('Your report is on its way').waitFor()
  await app.getByRole('button', { name: 'Close' }).click()

  const opening = page.context().waitForEvent('page')
  await page.getByRole('button', { name: 'Read the mail' }).click()
  const mail = await opening
  await mail.getByRole('button', { name: /robin@example.com/ }).click()
  const text = mail.frameLocator('iframe')
  await text.getByText('Battery', { exact: true }).waitFor()
  expect(await text.locator('body').innerText()).not.toMatch(/_|\$\{/)

  await app.getByRole('button', { name: 'Print' }).click()
  const paper = app.frameLocator('iframe')
  await paper.getByRole('img', { name: /^Apps .* Free/ }).waitFor()
  await page.getByRole('button', { name: 'Back', exact: true }).click()
  const session = app.getByRole('region', { name: /^Health check/ })
  await session.getByRole('button', { name: 'Print', disabled: false }).waitFor()
})
