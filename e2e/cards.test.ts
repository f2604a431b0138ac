import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a page of cards leads to a guide and to the settings, and is there again after each', async () => {
  const { app, page } = await openJourney('More ways to get help')
  await app.getByRole('button', { name: 'Restart a frozen phone' }).click()
  await app.getByText('Hold two buttons').waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('button', { name: 'Choose another Wi-Fi network' }).click()
  await page.getByRole('heading', { name: 'Wifi networks' }).waitFor()
  await page.getByRole('button', { name: 'Back to the app' }).click()
  await app.getByRole('heading', { name: 'How else can we help?' }).waitFor()
  await app.getByRole('button', { name: 'back', exact: true }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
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
  await write('Do you have an offer for me?')
  await app.getByRole('button', { name: 'Show me' }).click()
  await app.getByRole('dialog').getByRole('button', { name: 'Not now' }).click()
  await app.getByRole('button', { name: '5/5' }).click()
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})
