import { expect, test } from 'vitest'
import { galaxy } from '../simulator/store/galaxy.ts'
import { openStore } from './store.ts'

test("a clerk gives a phone a new system, though its cable comes loose meanwhile, and finds that in the phone's history", async () => {
  const { app, phone } = await openStore({
    computer: { hasSystems: true },
    phones: { Galaxy: { trustsComputer: true } },
  })
  const galaxy = phone('Galaxy S22')
  await galaxy.getByRole('button', { name: 'Plug into box 1' }).click()
  await app.getByRole('button', { name: /^Reinstall the phone's system/ }).click()
  await app.getByText('Galaxy S22 has version 13 now, and gets 14.').waitFor()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByRole('button', { name: 'Erase and install' }).click()
  await app.getByText(/minutes? left$/).waitFor()

  await galaxy.getByRole('button', { name: 'Unplug from box 1' }).click()
  await app.getByText('The phone came off its cable.').waitFor()
  await app.getByRole('button', { name: 'Try again', exact: true }).click()
  await app.getByRole('heading', { name: 'Plug the phone in again' }).waitFor()
  await galaxy.getByRole('button', { name: 'Plug into box 1' }).click()
  // It can't say what it is any more, but the clerk knew before.
  expect(await app.getByRole('radio', { checked: true }).getAttribute('aria-label')).toContain('14')
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('The phone has its new system').waitFor()
  await app.getByRole('button', { name: 'Finish' }).click()

  await galaxy.getByLabel('USB debugging').check()
  await app.getByRole('button', { name: /^Look at its history/ }).click()
  await galaxy.getByRole('button', { name: 'Allow' }).click()
  await app.getByText('The new system is on the phone').waitFor()
})

test('another phone that comes to the cable is left as it is until the clerk has agreed to erase that one, too', async () => {
  const trusting = { ...galaxy(), usbDebugging: true, trustsComputer: true }
  const { app, phone } = await openStore({
    computer: { hasSystems: true },
    phones: {
      Galaxy: { ...trusting, friendlyName: "Ann's", serialNumber: 'ANN', imei: '354078122334012' },
      'Healthy Android': { ...trusting, friendlyName: "Ben's", serialNumber: 'BEN', imei: '356938035643809' },
    },
  })
  const plugIn = (name: string) => phone(name).getByRole('button', { name: 'Plug into box 1' }).click()
  const install = app.getByRole('button', { name: 'Erase and install' })
  const journey = app.getByRole('button', { name: /^Reinstall the phone's system/ })
  await plugIn("Ann's")
  await journey.click()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('Its serial number is ANN.').waitFor()
  await plugIn("Ben's")
  await app.getByRole('heading', { name: 'The phone was unplugged' }).waitFor()
  expect(await install.count()).toBe(0)
  await app.getByRole('button', { name: 'Close' }).click()

  await plugIn("Ann's")
  await journey.click()
  await app.getByRole('button', { name: 'Continue' }).click()
  await install.click()
  await app.getByText(/minutes? left$/).waitFor()
  await plugIn("Ben's")
  await app.getByText('The phone came off its cable.').waitFor()
  await app.getByRole('button', { name: 'Try again', exact: true }).click()
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('Its serial number is BEN.').waitFor()
  await app.getByRole('button', { name: 'Not yet' }).click()
  await phone("Ben's").getByLabel('USB debugging').waitFor()
})
