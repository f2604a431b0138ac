import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('an expert gets onto the phone by the code on either side, until one of the two ends it', async () => {
  const { app, page } = await openJourney('Help from an expert')
  const expert = await page.context().newPage()
  await expert.goto(new URL('expert/', page.url()).href)

  await app.getByRole('button', { name: 'Read out a code' }).click()
  const code = await app.getByText(/^\d{3}-\d{3}-\d{3}$/).textContent()
  await expert.getByLabel("The customer's code").fill(String(code))
  await expert.getByRole('button', { name: 'Connect' }).click()
  await app.getByText('Your expert is connected').waitFor()
  await expert.getByText('AM-720').waitFor()
  await app.getByRole('button', { name: 'Disconnect' }).click()
  await app.getByRole('dialog').getByRole('button', { name: 'Disconnect' }).click()

  await app.getByRole('button', { name: "Enter your expert's code" }).click()
  await app.getByLabel('Code').fill('123456789')
  await app.getByText("That code doesn't work.").waitFor()
  const ownCode = expert.getByLabel('Your code')
  await expect.poll(() => ownCode.textContent()).toMatch(/\d/)
  await app.getByLabel('Code').fill(String(await ownCode.textContent()))
  await app.getByText('Your expert is connected').waitFor()
  await expert.getByRole('button', { name: 'End the session' }).click()
  await app.getByText('The session has ended').waitFor()
})

test('an app that starts anew leaves its expert at once, and not when that side gives up on it', async () => {
  const { app, page, restart } = await openJourney('Help from an expert')
  const expert = await page.context().newPage()
  await expert.goto(new URL('expert/', page.url()).href)
  await app.getByRole('button', { name: 'Read out a code' }).click()
  const code = await app.getByText(/^\d{3}-\d{3}-\d{3}$/).textContent()
  await expert.getByLabel("The customer's code").fill(String(code))
  await expert.getByRole('button', { name: 'Connect' }).click()
  await expert.getByText('AM-720').waitFor()
  await restart()
  await expert.getByText('AM-720').waitFor({ state: 'detached', timeout: 20_000 })
})
