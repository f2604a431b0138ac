import { test } from 'vitest'
import { openJourney } from './open-journey.ts'

const journey = 'What is my phone worth?'

/** Sells the phone up to its number, with these answers about its screen, case and life. */
async function offerPhone(
  answers: string[],
  ...phone: Parameters<typeof openJourney> extends [string, ...infer Rest] ? Rest : never
) {
  const opened = await openJourney(journey, ...phone)
  const { app } = opened
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const reads = (text: string) => app.getByText(text).first().waitFor()
  await press('Get my offer')
  for (const option of answers) {
    await press(option)
    await press('Continue')
  }
  return { ...opened, press, reads }
}

test('a customer gets an offer for their phone, and finds it again later', async () => {
  const { app, page, press, reads } = await offerPhone(['No', 'Yes', 'Yes, always'], { screenLock: false })
  await press('Check this phone')
  await app.getByLabel('Mobile number').fill('+44 7700 900123')
  await press('Send me a code')
  const message = page.getByLabel('Notifications').getByRole('button')
  const code = (await message.innerText()).slice(0, 6)
  await message.click()
  await app.getByRole('textbox').first().click()
  await page.keyboard.type(code)
  await press('Continue')
  await app.getByLabel('First name').fill('Ana')
  await app.getByLabel('Last name').fill('Silva')
  await app.getByLabel('E-mail address').fill('ana@example.com')
  await press('Continue')

  await reads('£120.00')
  await message.click()
  const offer = await app.getByText(/^KT\d{8}$/).innerText()
  await press('Continue')
  await app.getByRole('button', { name: 'Menu' }).click()
  await press(journey)
  await press('See my offer')
  await reads(offer)
  await press('Continue')
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})

test('a phone that is refused is told why, and can be offered afresh', async () => {
  const { app, press, reads } = await offerPhone(['Yes', 'Yes', 'Yes, always'], { screenLock: false })
  await app.getByLabel('IMEI').fill('490154203237518')
  await press('Check this phone')
  await reads('Is it yours?')
  await press('Check again')
  await reads('Is the screen free of cracks?')
  await press('back')
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})
