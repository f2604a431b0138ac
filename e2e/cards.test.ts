import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a page of cards leads to a guide and to the settings, and is there again after each', async () => {
  const { app, page } = await openJourney('More ways to get help')
  await app.getByRole('button', { name: 'Restart a frozen phone' }).click()
  await app.getByText('Hold the right buttons').waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('button', { name: 'Choose another network' }).click()
  await page.getByRole('heading', { name: 'Wifi networks' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await app.getByRole('heading', { name: 'How else can we help?' }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})

test('a page that came as text has a form that works, and can be left', async () => {
  const { app } = await openJourney('More ways to get help')
  await app.getByRole('button', { name: 'Tell us how we did' }).click()
  const survey = app.frameLocator('iframe')
  await survey.getByLabel('What could be better?').fill('Nothing')
  await survey.getByRole('button', { name: 'Send' }).click()
  await survey.getByText('Thank you!').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('heading', { name: 'How else can we help?' }).waitFor()
})

test('the assistant answers, gets over a breakdown and offers something', async () => {
  const { app } = await openJourney('Ask the assistant')
  const field = app.getByPlaceholder('Write a message')
  const write = async (text: string) => {
    await field.fill(text)
    await field.press('Enter')
  }
  await write('Please crash')
  await app.getByText("I can't answer that right now.").first().waitFor()
  await write('What is my phone worth?')
  await app.getByRole('button', { name: 'Show me' }).click()
  await app.getByRole('dialog').getByRole('button', { name: 'Not now' }).click()
  await app.getByRole('button', { name: '5/5' }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})
