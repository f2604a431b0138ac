/*
 * Takes two sales to their end, each in a look of its own, with shared steps for describing the
 * phone and giving details, and the look's own words for the rest. The first also loses its
 * connection and starts over from Cancel, while the second goes straight through to the receipt.
 */
import { test } from 'vitest'
import { describePhone, giveDetails, offerPhone } from './sell-phone.ts'

test('the look "quessite" takes a sale from its question to the offer, past a lost connection', async () => {
  const phone = await offerPhone({ screenLock: false, look: 'quessite' }, 'iPhone')
  const { app, page, press, reads, message, errors } = phone
  await page.getByLabel('Airplane mode').check()
  await page.getByLabel('Wi-Fi', { exact: true }).uncheck()
  await press('Check this phone')
  await reads('Something went wrong')
  await page.getByLabel('Wi-Fi', { exact: true }).check()
  await press('Cancel')
  // What failed while offline is dropped here, so that it does not mix with errors from the rest
  // of the sale.
  errors.length = 0
  await describePhone(phone, ['Yes', 'Yes', 'Yes, always'])
  await giveDetails(phone)

  await message.click()
  await press('Close')
  await reads('Your phone is in great shape')
  await press('How do I get the money?')
  await reads('You are paid when you hand it in')
  await press('Got it')
  await press('Copy')
  await press('Done')
  await press('display more actions')
  await press('Make room on my phone')
  await app.getByRole('heading', { level: 2 }).first().waitFor()
})

test('the look "halvorite" ends a sale with a receipt', async () => {
  const phone = await offerPhone({ screenLock: false, look: 'halvorite' })
  const { app, press, reads, message } = phone
  await describePhone(phone, ['No', 'Yes', 'Yes, always'])
  await giveDetails(phone)
  await message.click()
  await press('Close')
  await reads('Aldermoor Seven 128GB')
  await reads('02.')
  await press('Done')
  await app.getByRole('button', { name: 'display more actions' }).waitFor()
})
