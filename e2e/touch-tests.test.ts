/*
 * Runs five tests in a row on an iPhone set to Arabic and works them with the pointer: strokes, a
 * held key, aimed presses and deliberate misses. The tests come in the order of the names typed
 * in, so a step left out would hold up those after it. The outcomes are read together at the end,
 * four passes and one failure.
 */
import { test } from 'vitest'
import home from '../configuration/applications_user_mobile_dockyra.json'
import { openPhone } from './phone.ts'

test('from right to left, a finger paints the whole screen, hits targets and misses the moles, and a side key answers', async () => {
  const { app, page } = await openPhone(
    {
      physicalKeys: ['Power'],
      language: 'العربية',
      documents: { applications_user_mobile_dockyra: { ...home, strings: { ...home.strings, العربية: {} } } },
    },
    'iPhone',
  )
  const tests = app.locator('#dtl-container')
  await app.getByRole('button', { name: 'Next' }).click()
  await page.getByText('Run a test').click()
  const names =
    'Touchscreen (display_touchscreen_interactive), PhysicalButtonsTest, TouchDetection, TouchAccuracy, TouchAccuracyV3'
  await page.getByLabel('Test', { exact: true }).fill(names)
  await page.getByRole('button', { name: 'Run', exact: true }).click()

  await tests.getByRole('button', { name: 'Start' }).click()
  await tests.getByText('Colour the entire screen').waitFor()
  const screen = await tests.locator('main').boundingBox()
  if (!screen) throw new Error('Nothing is shown')
  const { x, y, width, height } = screen
  // The corners of the glass are round.
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.down()
  // Strokes lie 40 pixels apart from 20 downwards: a height of 800 gives rows at 20, 60 and so on
  // to 780, twenty in all. The twelve steps send moves along the way across, not just one at the
  // far edge.
  for (let row = 20; row < height; row += 40) {
    await page.mouse.move(x + 5, y + row)
    await page.mouse.move(x + width - 5, y + row, { steps: 12 })
  }
  await page.mouse.up()
  await tests.getByText('No touchscreen issues found').waitFor()
  await tests.getByRole('button', { name: 'Next' }).click()

  await tests.getByRole('heading', { name: 'Power' }).waitFor()
  // The key is held for 50 milliseconds between down and up.
  await page.getByRole('button', { name: 'Power', exact: true }).click({ delay: 50 })
  await tests.getByRole('button', { name: 'Next' }).click()

  // One press is enough here: the following test comes without Next.
  await tests.locator('main > :first-child > *').click({ force: true })
  const target = tests.locator('svg[viewBox="0 0 50 50"]')
  // It slides onto the page, and a press on its way there would miss it.
  await target.evaluate(async ({ parentElement: moves }) => {
    // The walk goes from the target's parent up to the root and waits on each level for the
    // animations running there.
    for (; moves; moves = moves.parentElement) await Promise.all(moves.getAnimations().map(({ finished }) => finished))
  })
  for (let hits = 0; hits < 3; hits += 1) await target.click({ force: true })
  await tests.getByRole('button', { name: 'Next' }).click()

  const besideTheMoles = { position: { x: 20, y: 130 }, force: true }
  const result = tests.getByText('Test failed')
  // `isVisible` answers at once without waiting, so the loop goes on missing until the failure is
  // shown.
  while (!(await result.isVisible())) await tests.locator('canvas').click(besideTheMoles)
  await tests.getByRole('button', { name: 'Next' }).click()
  const heard = page.getByLabel('What the phone hears')
  for (const outcome of [
    'Touchscreen: Pass',
    'PhysicalButtonsTest: Pass',
    'TouchDetection: Pass',
    'TouchAccuracy: Pass',
    'TouchAccuracyV3: Fail',
  ]) {
    await heard.getByText(outcome).waitFor()
  }
})
