/*
 * Follows an offer in three situations: a customer who comes back to it later, one whose phone is
 * refused, and one in a store whose iPhone hangs on a cable. What ties the steps together is a
 * code of KT and eight digits, which is read off one page and has to turn up again after the
 * customer has left it.
 */
import { expect, test } from 'vitest'
import { describePhone, giveDetails, offerPhone, sale } from './sell-phone.ts'
import { openStore } from './store.ts'

test('a customer gets an offer for their phone, and finds it again later', async () => {
  const phone = await offerPhone({ screenLock: false })
  const { app, page, press, reads, message } = phone
  await describePhone(phone, ['No', 'Yes', 'Yes, always'])
  await giveDetails(phone)
  // The route below reads this at each request, so one handler first refuses the number and later
  // lets requests through.
  let isRefused = true
  await page.route('**/cloud/messaging', route => {
    const data = { sendSms: { status: 'FORBIDDEN_MSISDN' } }
    const body = JSON.stringify({ data })
    return isRefused ? route.fulfill({ contentType: 'application/json', body }) : route.continue()
  })
  await reads('£120.00')
  await reads("That number doesn't work")
  // It has to change before the new number is sent, or that one would be refused too.
  isRefused = false
  await press('Use another number')
  await app.getByLabel('Phone number').fill('+44 7700 900124')
  await press('Send')
  await message.click()
  await press('Close')
  const offer = await app.getByText(/^KT\d{8}$/).innerText()
  // It stands below the offer, and at the end of the page.
  const goOn = () => app.getByRole('button', { name: 'Done', exact: true }).first().click()
  await goOn()
  await app.getByRole('button', { name: 'Menu' }).click()
  await press(sale)
  await press('See my offer')
  // The same code shows that the earlier offer was found and no new one made.
  await reads(offer)
  await goOn()
  await app.getByRole('button', { name: 'Menu' }).waitFor()
})

test('a customer whose phone is refused reads why, can offer it afresh, and has no code for it', async () => {
  const { app, press, reads } = await offerPhone({ screenLock: false, imei: '490154203237518' })
  await press('Check this phone')
  await reads('Is it yours?')
  await press('Check again')
  await reads("Your phone's IMEI")
  await press('back')
  await app.getByRole('button', { name: 'Menu' }).click()
  await press(sale)
  // Customers with an offer read that in its place.
  await reads('Your phone is worth up to')
})

test('a customer in a store turns down the price for their iPhone, thinks again, and has a code that outlasts the cable', async () => {
  const { app, phone } = await openStore({ phones: { iPhone: { trustsComputer: true, screenLock: false } } })
  const press = (name: string) => app.getByRole('button', { name, exact: true }).click()
  // On the bench the phone goes by its model, while its state is set under `iPhone`.
  const iphone = phone('iPhone 14')
  await iphone.getByRole('button', { name: 'Plug into box 1' }).click()
  await app.getByRole('button', { name: /^Trade the phone in/ }).click()
  await iphone.getByRole('button', { name: 'Open Quillor on the iPhone' }).click()
  await describePhone({ app }, ['Yes', 'Yes', 'Yes, always'])
  await app.getByText('£390.00').first().waitFor()
  // The focus is polled, since it may reach this text later than the price is shown.
  await expect.poll(() => app.locator(':focus').textContent()).toBe('What we pay today')
  // Refusing is not final: the offer can still be taken after it.
  await press('Keep the phone')
  await press('Back to the offer')
  await press('Take the offer')
  const code = await app.getByText(/^KT\d{8}$/).innerText()
  // The code was read before the cable came out, and must be shown again once the phone is back in
  // the box.
  await iphone.getByRole('button', { name: 'Unplug from box 1' }).click()
  await iphone.getByRole('button', { name: 'Plug into box 1' }).click()
  await app.getByRole('button', { name: 'Done', exact: true }).first().click()
  await app.getByText(`Code ${code}`).waitFor()
})
