import { expect, test } from 'vitest'
import { openStore } from './store.ts'

test("an agent gives a phone a new system, though its cable comes loose meanwhile, and finds that in the phone's history", async () => {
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
  // It can't say what it is any more, but the agent knew before.
  expect(await app.getByRole('radio', { checked: true }).getAttribute('aria-label')).toContain('14')
  await app.getByRole('button', { name: 'Continue' }).click()
  await app.getByText('The phone has its new system').waitFor()
  await app.getByRole('button', { name: 'Finish' }).click()

  await galaxy.getByLabel('USB debugging').check()
  await app.getByRole('button', { name: /^Look at its history/ }).click()
  await galaxy.getByRole('button', { name: 'Allow' }).click()
  await app.getByText('The new software is on the phone').waitFor()
})
