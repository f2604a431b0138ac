/*
 * Moves data between two simulated phones that are open side by side, and breaks the move off in
 * several ways. A test pairs the old and the new phone by a code or a picture, starts from the old
 * one and reads what the apps say. Where the number of photos or a permission matters, it is taken
 * from the new phone's kept state and not from its screen. The Wi-Fi boxes cut the connection, and
 * long waits are run through on a replaced clock, so the order of cutting, waiting and joining
 * again decides which dialog comes.
 */
import { expect, test } from 'vitest'
import { allGranted } from '../simulator/phone/permissions.ts'
import { openJourney } from './open-journey.ts'
import { openPhone } from './phone.ts'

/** What the phones let the app read and write. */
const onAndroid = allGranted()
const iphonePermissions = ['Contacts', 'PhotoLibrary', 'Calendars', 'LocalNetwork', 'LocationAlways']
const onIphone = Object.fromEntries(iphonePermissions.map(name => [name, 'granted' as const]))

type Phone = Awaited<ReturnType<typeof openJourney>>

async function choose({ app }: Phone, role: string, way: string) {
  await app.getByRole('button', { name: role }).click()
  await app.getByRole('button', { name: way }).click()
}

/** Has the old phone take the code that the new one shows. Answers what starts the transfer. */
async function pair(old: Phone, fresh: Phone) {
  // The new phone goes first, for the old one can be given a code only once it is shown.
  await choose(fresh, 'My new phone', 'Use a code')
  await choose(old, 'My old phone', 'Use a code')
  const code = await fresh.app.getByText(/^\d{3}-\d{3}-\d{3}$/).textContent()
  await old.app.getByLabel('Code').fill(String(code))
  return readyToStart(old)
}

/**
 * The button comes once the two phones have met, so waiting for it is waiting for the pairing.
 */
async function readyToStart({ app }: Phone) {
  const start = app.getByRole('button', { name: 'Start moving' })
  await start.waitFor()
  return start
}

async function keptBy({ page }: Phone) {
  // Reads the phone's state from the session storage of its page. If nothing is kept, the text is
  // 'null' and the answer is `null`.
  return JSON.parse(String(await page.evaluate(() => sessionStorage.getItem('simulated-phone'))))
}

/** How many photos have come to the phone, and how many different ones. */
async function photosOn(phone: Phone) {
  const photos: { name: string }[] = (await keptBy(phone)).received?.[2] ?? []
  // Three photos of which two share a name give [3, 2], and no list at all gives [0, 0].
  return [photos.length, new Set(photos.map(({ name }) => name)).size]
}

test('what the customer chooses on the old phone arrives on the new one, once', async () => {
  const old = await openJourney('Move to a new phone', { permissions: onAndroid })
  const fresh = await openJourney('Move to a new phone', { permissions: onIphone }, 'iPhone', old)
  await pair(old, fresh)
  await fresh.app.getByRole('button', { name: 'back' }).click()
  await fresh.app.getByRole('button', { name: 'Cancel the move' }).click()
  for (const { app } of [old, fresh]) await app.getByText('Which phone is this?').waitFor()

  const start = await pair(old, fresh)
  // Friends have sent 15 of the 90 to both phones.
  await old.app.getByText(/^75, /).waitFor()
  await start.click()
  await old.app.getByText(/^Photos: [1-9]/).waitFor()
  const wifi = old.page.getByLabel('Wi-Fi', { exact: true })
  await wifi.uncheck()
  await old.app.getByRole('button', { name: 'Cancel' }).click()
  await old.app.getByRole('dialog').getByRole('button', { name: 'Cancel the move' }).click()
  // Wi-Fi comes back only after this dialog was seen: with it off, the phones cannot yet agree
  // that copying was cancelled.
  await old.app.getByRole('dialog', { name: 'Cancelling' }).waitFor()
  await wifi.check()
  for (const { app } of [old, fresh]) {
    await app.getByText('Copying was cancelled').waitFor()
    await app.getByRole('button', { name: 'Start again' }).click()
  }
  const [arrived = 0] = await photosOn(fresh)
  expect(arrived).toBeGreaterThan(0)

  const startAgain = await pair(old, fresh)
  // Photos that came before the break are not counted again: with 30 of them there, the old phone
  // reads 45.
  await old.app.getByText(new RegExp(`^${75 - arrived}, `)).waitFor()
  await startAgain.click()
  for (const { app } of [old, fresh]) {
    await app.getByText('All copied').waitFor()
    await app.getByRole('button', { name: 'Done' }).click()
    await app.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
    await app.getByRole('button', { name: 'Fix an issue' }).waitFor()
  }
  // The first number would exceed the second if a photo had come twice.
  expect(await photosOn(fresh)).toEqual([75, 75])
})

test('a transfer goes on after a break, and says what arrived once nobody waits for the new phone', async () => {
  const first = await openPhone()
  // The clock is replaced before the two phones of the move open, so that their waits can be run
  // through with `runFor`.
  await first.page.context().clock.install()
  const old = await openJourney('Move to a new phone', { permissions: onAndroid }, 'Healthy Android', first)
  const fresh = await openJourney('Move to a new phone', { permissions: onIphone }, 'iPhone', first)
  const start = await pair(old, fresh)
  // With videos as well, something is still being copied after the photos, and the second break
  // can fall there.
  await old.app.getByRole('checkbox', { name: 'Videos' }).check()
  await start.click()
  await fresh.app.getByText(/^Photos: [1-9]/).waitFor()
  const wifi = fresh.page.getByLabel('Wi-Fi', { exact: true })
  await wifi.uncheck()
  // Thirty-two seconds without a connection bring up the question on both phones.
  await old.page.clock.runFor(32_000)
  // Locators are looked up anew at each use, so the same two serve for both breaks.
  const questions = [old, fresh].map(({ app }) => app.getByRole('dialog', { name: 'Keep waiting?' }))
  for (const question of questions) await question.waitFor()
  await wifi.check()
  for (const question of questions) await question.waitFor({ state: 'hidden' })

  await old.app.getByText(/^Videos: [1-9]/).waitFor()
  await wifi.uncheck()
  await old.page.clock.runFor(32_000)
  for (const question of questions) await question.waitFor()
  await old.app.getByRole('dialog').getByRole('button', { name: 'Stop' }).click()
  // Whoever has the other phone need not answer as well.
  await fresh.app.getByText('Which phone is this?').waitFor()
  // The photos were through before the second break, so their full number is reported although the
  // move was stopped.
  await old.app.getByText(/^75 of 75/).waitFor()
  await old.app.getByRole('button', { name: 'Start again' }).click()
  await old.app.getByText('Which phone is this?').waitFor()
})

test('a new phone gives text messages back by itself, and says what can be done once its old one is gone', async () => {
  const first = await openPhone()
  await first.page.context().clock.install()
  const old = await openJourney('Move to a new phone', { permissions: onAndroid }, 'Healthy Android', first)
  const permissions = { ...onAndroid, defaultSmsApp: 'granted' as const }
  const fresh = await openJourney('Move to a new phone', { permissions }, 'Worn Android', first)
  const smsRole = async () => (await keptBy(fresh)).permissions.defaultSmsApp
  const isAsked = fresh.app.getByRole('dialog', { name: 'Keep waiting?' })
  /** The phones go on speaking to each other. */
  const waitFiveMinutes = async () => {
    // Counting from 0 up to and including 300 gives 61 steps of five seconds, 305 in all. Short
    // steps leave the phones room to exchange messages in between.
    for (let seconds = 0; seconds <= 300; seconds += 5) await fresh.page.clock.runFor(5000)
  }
  await pair(old, fresh)
  await fresh.app.getByText('Choose on your old phone').waitFor()
  await waitFiveMinutes()
  await isAsked.waitFor()
  expect(await smsRole()).toBe('granted')
  await waitFiveMinutes()
  await fresh.app.getByRole('dialog', { name: 'The move broke off' }).getByRole('button').click()
  for (const { app } of [old, fresh]) await app.getByText('Which phone is this?').waitFor()
  // Giving the role back removes its entry, so the value is undefined and not a refusal.
  expect(await smsRole()).toBeUndefined()

  // The pairing is not awaited yet: the new phone asks for the role again, and Allow has to be
  // pressed before the pairing can finish.
  const pairing = pair(old, fresh)
  await fresh.page.getByRole('button', { name: 'Allow', exact: true }).click()
  const start = await pairing
  await start.click()
  await fresh.app.getByText(/^Photos: [1-9]/).waitFor()
  expect(await smsRole()).toBeUndefined()
  // With the old phone cut off, the cancelling that follows gets no answer.
  await old.page.getByLabel('Wi-Fi', { exact: true }).uncheck()
  await fresh.app.getByRole('button', { name: 'back' }).click()
  await fresh.app.getByRole('dialog').getByRole('button', { name: 'Cancel the move' }).click()
  await fresh.app.getByRole('dialog', { name: 'Cancelling' }).waitFor()
  // After 21 seconds without an answer the new phone says so, and 20 more bring the question
  // whether to keep waiting.
  await fresh.page.clock.runFor(21_000)
  await fresh.app.getByRole('dialog', { name: "Your old phone hasn't answered" }).waitFor()
  await fresh.page.clock.runFor(20_000)
  await isAsked.getByRole('button', { name: 'Stop' }).click()
  await fresh.app.getByText('Which phone is this?').waitFor()
})

test('phones on different networks meet by a picture, and the new one takes what fits and can be read', async () => {
  const old = await openJourney('Move to a new phone', { permissions: onAndroid, hasBrokenPhotos: true })
  const cafe = { permissions: onAndroid, wifiName: 'Café' }
  const fresh = await openJourney('Move to a new phone', cafe, 'Worn Android', old)
  await choose(fresh, 'My new phone', 'Scan a code')
  // The code is taken off the new phone's screen as a picture and shown to the old one's camera as
  // a file.
  const picture = await fresh.app.locator('main svg[height="134"]').screenshot()
  await old.page.getByText('Camera and microphone').click()
  await old.page
    .getByLabel('Show it a picture')
    .setInputFiles({ name: 'code.png', mimeType: 'image/png', buffer: picture })
  await choose(old, 'My old phone', 'Scan a code')
  await fresh.page.getByRole('button', { name: 'Allow', exact: true }).click()
  const start = await readyToStart(old)
  await old.app.getByRole('checkbox', { name: 'Videos' }).check()
  // With the videos ticked the choice is more than the new phone can take, and the start stays
  // blocked until they are cleared.
  expect(await start.isDisabled()).toBe(true)
  await old.app.getByRole('checkbox', { name: 'Videos' }).uncheck()
  await start.click()
  for (const { app } of [old, fresh]) {
    await app.getByText('Partly copied').waitFor()
    // Five of the 75 do not arrive, so both phones speak of a partial copy.
    await app.getByText(/^70 of 75/).waitFor()
  }
  expect((await keptBy(fresh)).permissions.defaultSmsApp).toBeUndefined()
})
