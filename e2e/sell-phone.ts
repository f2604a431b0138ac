import { openJourney } from './open-journey.ts'

export const sale = 'What is my phone worth?'

type Phone = Parameters<typeof openJourney> extends [string, ...infer Rest] ? Rest : never

/** Offers the phone for sale, up to its number, with these answers about its screen, case and life. */
export async function offerPhone(answers: string[], ...phone: Phone) {
  const opened = await openJourney(sale, ...phone)
  const { app, page } = opened
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const reads = (text: string) => app.getByText(text).first().waitFor()
  await press('Get my offer')
  for (const option of answers) {
    await press(option)
    await press('Continue')
  }
  const message = page.getByLabel('Notifications').getByRole('button')

  /** From the phone's number to the offer: a code by text message, and who gets the money. */
  async function giveDetails(): Promise<void> {
    await press('Check this phone')
    await app.getByLabel('Mobile number').fill('+44 7700 900123')
    await press('Send me a code')
    const code = (await message.innerText()).slice(0, 6)
    await message.click()
    await app.getByRole('textbox').first().click()
    await page.keyboard.type(code)
    await press('Continue')
    await app.getByLabel('First name').fill('Ana')
    await app.getByLabel('Last name').fill('Silva')
    await app.getByLabel('E-mail address').fill('ana@example.com')
    await press('Continue')
  }
  return { ...opened, press, reads, giveDetails, message }
}
