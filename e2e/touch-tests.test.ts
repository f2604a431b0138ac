import { expect, test } from 'vitest'
import { openPhone } from './phone.ts'

test('a finger paints the whole screen and collects coins, and the side keys answer', async () => {
  const { app, page } = await openPhone({ physicalKeys: ['Power'] }, 'iPhone')
  const tests = app.locator('#dtl-container')
  await app.getByRole('button', { name: 'Next' }).click()
  await page.getByText('Run a test').click()
  const names = ['Touchscreen (display_touchscreen_interactive)', 'TouchscreenV3', 'PhysicalButtonsTest']
  await page.getByLabel('Test', { exact: true }).fill(names.join(', '))
  await page.getByRole('button', { name: 'Run', exact: true }).click()

  const swipeOver = async (rowHeight: number) => {
    const screen = await tests.locator('main').boundingBox()
    if (!screen) throw new Error('Nothing is shown')
    const { x, y, width, height } = screen
    await page.mouse.move(x + 5, y + 5)
    await page.mouse.down()
    for (let row = rowHeight / 2; row < height; row += rowHeight) {
      await page.mouse.move(x + 5, y + row, { steps: 2 })
      await page.mouse.move(x + width - 5, y + row, { steps: 20 })
    }
    await page.mouse.up()
  }
  await tests.getByRole('button', { name: 'Start' }).click()
  await tests.getByText('Colour the entire screen').waitFor()
  await swipeOver(40)
  await tests.getByText('No touchscreen issues found').waitFor()
  await tests.getByRole('button', { name: 'Next' }).click()

  await tests.locator('canvas').waitFor()
  await expect
    .poll(
      async () => {
        await swipeOver(50)
        return tests.getByText('No touch issues found').isVisible()
      },
      { timeout: 20_000 },
    )
    .toBe(true)
  await tests.getByRole('button', { name: 'Next' }).click()

  await tests.getByRole('heading', { name: 'Power' }).waitFor()
  await page.getByRole('button', { name: 'Power', exact: true }).click({ delay: 50 })
  await tests.getByRole('button', { name: 'Next' }).click()
  const heard = page.getByLabel('What the phone hears')
  for (const name of ['Touchscreen', 'TouchscreenV3', 'PhysicalButtonsTest'])
    await heard.getByText(`${name}: Pass`).waitFor()
})
