import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

type Phone = Awaited<ReturnType<typeof openPhone>>

async function run({ app, page }: Phone, name: string) {
  const tests = app.locator('#dtl-container')
  await app.getByRole('button', { name: 'Next' }).waitFor()
  await page.getByText('Run a test').click()
  await page.getByLabel('Test', { exact: true }).fill(name)
  await page.getByRole('button', { name: 'Run', exact: true }).click()
  const press = (button: string) => tests.getByRole('button', { name: button, exact: true }).click()
  await press('Start')
  return { tests, press, heard: page.getByLabel('What the phone hears') }
}

/** Counts in the page itself: a busy machine might let a beep slip by. */
function countBeeps(page: Phone['page']) {
  return page.evaluateHandle(() => {
    const heard = { count: 0 }
    new MutationObserver(changes => {
      const added = changes.flatMap(({ addedNodes }) => [...addedNodes])
      heard.count += added.filter(node => node instanceof HTMLElement && node.ariaLabel === 'Beep').length
    }).observe(document.body, { childList: true, subtree: true })
    return heard
  })
}

test('a customer counts the beeps, and speaks once the headphones are out', async () => {
  const phone = await openPhone({ headphones: true })
  const { page } = phone
  const beeps = await countBeeps(page)
  const { tests, press, heard } = await run(phone, 'AudioTest (loudspeaker_dtl), MicrophoneTest (microphone_dtl)')
  await tests.getByText('How many beeps did you hear?').waitFor()
  await press(String(await beeps.evaluate(({ count }) => count)))
  await press('Continue')

  await press('Start')
  await page.getByRole('button', { name: "Don't allow" }).click()
  await press('Retry')
  await page.getByRole('button', { name: 'Allow', exact: true }).click()
  await tests.getByText('please disconnect your headphones to continue').waitFor()
  await page.getByLabel('Headphones plugged in').uncheck()
  await heard.getByText('MicrophoneTest: Pass').waitFor()
  expect(await heard.innerText()).toContain('AudioTest: Pass')
})

test('a worn battery gives way under load once the charger is out', async () => {
  const phone = await openPhone({ charger: 'cable', batteryLevel: 60 }, 'Worn Android')
  const { tests, heard } = await run(phone, 'BatteryDrain (battery_drain_interactive)')
  await tests.getByText('Disconnect the device from charger to start test').waitFor()
  await phone.page.getByLabel('Charger').selectOption('Unplugged')
  await heard.getByText('BatteryDrain: Fail').waitFor()
})
