import { expect } from 'vitest'
import { openJourney } from './open-journey.ts'
import type { OpenedPhone } from './phone.ts'

export const sale = 'What is my phone worth?'

type Phone = Parameters<typeof openJourney> extends [string, ...infer Rest] ? Rest : never

/** Offers the phone for sale, up to its number. */
export async function offerPhone(...phone: Phone) {
  const opened = await openJourney(sale, ...phone)
  const { app, page } = opened
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  const reads = (text: string) => app.getByText(text).first().waitFor()
  await press('Get my offer')
  return { ...opened, press, reads, message: messageOn(page) }
}

const questions = ['Is the screen free of cracks?', 'Is the case straight', 'phone stayed dry?']

/** Has the phone's number checked, then tells the state of its screen, its case and whether it stayed dry. */
export async function describePhone({ app }: Pick<OpenedPhone, 'app'>, answers: string[]): Promise<void> {
  await app.getByRole('button', { name: 'Check this phone', exact: true }).click()
  for (const [place, question] of questions.entries()) {
    await app.getByText(question).first().waitFor()
    await app.getByRole('button', { name: String(answers[place]), exact: true }).click()
    await app.getByRole('button', { name: 'Continue', exact: true }).click()
  }
}

/** From the phone's state to the verdict: a code by text message, and who gets the money. */
export async function giveDetails({ app, page }: OpenedPhone): Promise<void> {
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  await app.getByLabel('Mobile number').fill('+44 7700 900123')
  await press('Send me a code')
  const message = messageOn(page)
  const code = (await message.innerText()).slice(0, 6)
  await message.click()
  await app.getByRole('textbox', { name: 'Enter your code' }).pressSequentially(code)
  await press('Continue')
  await app.getByLabel('First name').pressSequentially('Ana Maria')
  await expect.poll(() => app.getByLabel('First name').inputValue()).toBe('Ana Maria')
  await app.getByLabel('Last name').fill('Silva')
  await app.getByLabel('Email address').fill('ana@example.com')
  await press('Continue')
}

function messageOn(page: OpenedPhone['page']) {
  return page.getByLabel('Notifications').getByRole('button')
}
