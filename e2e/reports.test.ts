import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test("the report of a session reaches the customer's mail, and paper", async () => {
  const { app, page } = await openJourney("My phone's history")
  await app.getByRole('button', { name: 'Health check' }).click()
  const askFor = async (address: string) => {
    await app.getByRole('button', { name: 'Email report' }).click()
    await app.getByLabel('Email address').fill(address)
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

test('a phone that was tested shows how that went, and prints it on white paper', async () => {
  const { app } = await openJourney('Test and keep the result', { darkTheme: true }, 'Worn Android')
  await app.getByRole('button', { name: 'See what helps' }).click()
  await app.getByRole('button', { name: "Yes, I'm done" }).click()
  await app.getByText('0 of 5 tests passed').waitFor()
  await app.getByRole('button', { name: 'Print' }).click()
  const paper = app.locator('iframe')
  await paper.contentFrame().getByText('Your battery is worn out').waitFor()
  await expect.poll(() => app.locator(':focus').textContent()).toBe('This is what will be on paper.')
  const report = paper.contentFrame().locator('#printOnly')
  expect(await report.evaluate(sheet => getComputedStyle(sheet).backgroundColor)).toBe('rgb(255, 255, 255)')
  // A browser without a screen has no print dialog: this one is closed at once.
  await paper.evaluate((frame: HTMLIFrameElement) => {
    const page = frame.contentWindow as Window
    page.print = () => page.dispatchEvent(new Event('afterprint'))
  })
  await app.getByRole('button', { name: 'Print' }).last().click()
  await paper.waitFor({ state: 'detached' })
  await app.getByText('0 of 5 tests passed').waitFor()
})
