import { expect, test } from 'vitest'
import { openJourney } from './open-journey.ts'

/** What the old phone lets the app read. */
const readable = ['CONTACTS', 'SMS', 'CALL_LOG', 'CALENDAR', 'EXTERNAL_STORAGE']
const permissions = Object.fromEntries(readable.map(name => [`android.permission.READ_${name}`, 'granted' as const]))

type Phone = Awaited<ReturnType<typeof openJourney>>

/** Has the old phone take the code that the new one shows. */
async function pair({ app: old }: Phone, { app: fresh }: Phone) {
  await fresh.getByRole('button', { name: 'My new phone' }).click()
  await fresh.getByRole('button', { name: 'Use a code' }).click()
  await old.getByRole('button', { name: 'My old phone' }).click()
  await old.getByRole('button', { name: 'Use a code' }).click()
  const code = await fresh.getByText(/^\d{3}-\d{3}-\d{3}$/).textContent()
  await old.getByLabel('Code').fill(String(code))
}

test('what the customer chooses on the old phone arrives on the new one, and both say so', async () => {
  const old = await openJourney('Move to a new phone', { permissions })
  const fresh = await openJourney('Move to a new phone', {}, 'iPhone', old)
  await pair(old, fresh)
  const start = old.app.getByRole('button', { name: 'Start moving' })
  await start.waitFor({ timeout: 30_000 })
  await old.app.getByRole('checkbox', { name: 'Photos' }).uncheck()
  await start.click()
  for (const { app } of [old, fresh]) {
    await app.getByText('All copied').waitFor({ timeout: 30_000 })
    expect(await app.getByText(/248 of 248/).count()).toBe(1)
    await app.getByRole('button', { name: 'Done' }).click()
    await app.getByRole('dialog').getByRole('button', { name: 'OK' }).click()
    await app.getByRole('button', { name: 'Fix an issue' }).waitFor()
  }
}, 120_000)
