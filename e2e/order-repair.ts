/*
 * Fills in the two steps of a repair order and sends it. It expects the app to be at the question
 * of what happens, and returns after the last press without waiting for a confirmation.
 */
import type { FrameLocator } from 'playwright-core'

/**
 * The keys are the labels by which the fields are found.
 */
const address = {
  'First name': 'Ana',
  'Last name': 'Silva',
  'Email address': 'ana@example.com',
  'Phone number': '+447700900123',
  'Street and number': '12 Harbour Street',
  Postcode: 'BS1 4QA',
  Town: 'Bristol',
}

/** From what is wrong with the phone to the order. */
export async function orderRepair(app: FrameLocator): Promise<void> {
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  await app.getByLabel('What happens?').fill('It turns off by itself')
  await press('Continue')
  for (const [label, value] of Object.entries(address)) await app.getByLabel(label).fill(value)
  await press('Order the repair')
}
