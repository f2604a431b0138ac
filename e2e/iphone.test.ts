/*
 * Takes an iPhone from failed tests to the advice on them. The first test changes nearly
 * everything that can be wrong about the phone and works through the advice to the end. The other
 * runs a single test that fails, once with suggestions in the document and once without.
 */
import { expect, test } from 'vitest'
import { LocationMode } from '#native/services'
import diagnostics from '../configuration/applications_user_diagnostics.json'
import { readyPhones } from '../simulator/phone/ready-phones.ts'
import { straightHome } from './documents.ts'
import { openPhone } from './phone.ts'

/**
 * The time of the last restart and the volumes are taken from the ready iPhone, so that
 * `neglected` can move the one back by 39 days and silence two of the others.
 */
const { restartedAt, volumes } = readyPhones.iPhone()

/** An iPhone whose owner has looked after nothing. */
const neglected = {
  batteryLevel: 10,
  bluetooth: false,
  dataRoaming: true,
  location: LocationMode.Off,
  autoBrightness: false,
  brightness: 100,
  screenTimeout: 600_000,
  screenLock: false,
  doNotDisturb: true,
  volumes: { ...volumes, ringtone: 0, media: 0 },
  storageTotal: 56_000_000_000,
  restartedAt: restartedAt - 39 * 24 * 60 * 60 * 1000,
}

test('the owner of a neglected iPhone can do whatever its test advises', async () => {
  const { app, page } = await openPhone({ ...neglected, documents: straightHome() }, 'iPhone')
  // Several pieces of advice may have a button of the same name, and a click on more than one
  // match would throw, so the first is taken.
  const press = (name: string | RegExp) => app.getByRole('button', { name }).first().click()
  await press('Fix an issue')
  await press('Test the whole phone')
  await press(/^Start testing/)
  await press('Not now')
  await press('Show my results')
  await press('See what helps')

  await press('Dim the screen')
  await app.getByText('Did this help?').waitFor()
  await press('See what takes up space')
  await app.getByRole('heading', { name: /then iPhone Storage/ }).waitFor()
  await press('back')
  await app.getByText('In Settings, tap Bluetooth to turn it on.').waitFor()
  const followed = app.getByRole('button', { name: "I've done this" })
  // Each press takes one button away. With three at the start, the loop waits for 2, 1 and 0, so
  // that it doesn't press a button that is about to go.
  for (let left = await followed.count(); left > 0; left -= 1) {
    await followed.first().click()
    await expect.poll(() => followed.count()).toBe(left - 1)
  }
  expect(await page.getByRole('dialog').count()).toBe(0)
  await press("Yes, I'm done")
  await app.getByRole('heading', { name: 'How can we help?' }).waitFor()
})

test.each([
  ['what helps with it', diagnostics.suggestions, 'Bluetooth is off'],
  ['the guides, where there is no advice on it', [], 'Not everything passed, but we have no advice on that.'],
])('an issue in which a test fails leads to %s', async (_, suggestions, text) => {
  // Only the suggestions differ between the two cases, and Bluetooth is off in both, so that the
  // pairing test fails.
  const documents = { ...straightHome(), applications_user_diagnostics: { ...diagnostics, suggestions } }
  const { app } = await openPhone({ bluetooth: false, documents }, 'iPhone')
  for (const name of ['Fix an issue', 'Device pairing', 'Start testing', 'See what helps']) {
    await app.getByRole('button', { name }).click()
  }
  await app.getByText(text).waitFor()
})
