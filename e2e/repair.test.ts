import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

test('a customer sends in their phone once, gets a label, and finds the repair in its history', async () => {
  const { app, page } = await openJourney('Send in your phone for repair')
  const press = (name: string | RegExp) => app.getByRole('button', { name, exact: true }).click()
  let parcels = 0
  let isDown = true
  // The first parcel is refused by a service that is down.
  await page.route('**/cloud/logisticsIntegration', async route => {
    const isParcel = route.request().postData()?.includes('createShipment')
    if (isParcel) parcels += 1
    if (!isParcel || !isDown) return route.continue()
    const data = { createShipment: { status: 'SERVER_ERROR' } }
    await route.fulfill({ contentType: 'application/json', body: JSON.stringify({ data }) })
  })
  const order = async () => {
    await app.getByLabel('What happens?').fill('It turns off by itself')
    await press('Continue')
    const address = {
      'First name': 'Ana',
      'Last name': 'Silva',
      'E-mail address': 'ana@example.com',
      'Phone number': '+447700900123',
      'Street and number': '12 Harbour Street',
      Postcode: 'BS1 4QA',
      Town: 'Bristol',
    }
    for (const [label, value] of Object.entries(address)) await app.getByLabel(label).fill(value)
    await press('Order the repair')
  }
  await order()
  await app.getByText("Your shipment couldn't be created.").waitFor()
  expect(await app.getByRole('button', { name: 'Try again' }).count()).toBe(0)
  await press('Cancel')
  await press('Done')
  expect(parcels).toBe(1)

  isDown = false
  await press('Menu')
  await press('Send in your phone for repair')
  await order()
  await app.getByText(/Reference: KT\d+/).waitFor()
  const tracking = await app.getByText(/Tracking number: /).innerText()
  expect(parcels).toBe(2)
  await press('Done')

  await press('Menu')
  await press("See your phone's history")
  await app
    .getByRole('button', { name: /^Repair/ })
    .first()
    .click()
  await app.getByText(tracking).waitFor()
})
