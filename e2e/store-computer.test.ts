import { test } from 'vitest'
import { openStore } from './store.ts'

test("an agent tests a customer's phone over its cable, though that comes loose meanwhile", async () => {
  const { app, phone } = await openStore()
  const android = phone('Aldermoor Seven')
  await android.getByRole('button', { name: 'Plug into box 1' }).click()
  await app.getByRole('heading', { name: 'Aldermoor Seven' }).waitFor()
  await app.getByText('Connected by cable').waitFor()

  await app.getByRole('button', { name: /^Test a part of the phone/ }).click()
  await android.getByRole('button', { name: 'Allow' }).click()
  const everything = app.getByRole('checkbox', { name: /^(Select|Clear) all$/ })
  await everything.waitFor()

  await android.getByRole('button', { name: 'Unplug from box 1' }).click()
  await app.getByRole('dialog', { name: 'The phone was unplugged' }).waitFor()
  await android.getByRole('button', { name: 'Plug into box 1' }).click()

  await app.getByRole('dialog', { name: 'The phone was unplugged' }).waitFor({ state: 'detached' })
  await everything.check()
  await everything.uncheck()
  await app.getByRole('button', { name: 'Battery' }).click()
  await app.getByRole('checkbox', { name: 'Charge level', exact: true }).check()
  await app.getByRole('button', { name: 'Start testing' }).click()
  await app.getByRole('heading', { name: 'Your results' }).waitFor()
  await app.getByRole('button', { name: 'End journey' }).click()
  await app.getByRole('dialog', { name: 'End this journey?' }).getByRole('button', { name: 'End journey' }).click()
  await app.getByRole('heading', { name: 'What can we do for your customer?' }).waitFor()
})
