import { expect, test } from 'vitest'
import * as splashFont from '../scripts/splash-font.mjs'

test('the font of the splash page draws every letter there', async () => {
  const drawn = await splashFont.drawnLetters()
  expect(drawn, 'Run `node scripts/splash-font.mjs` to make it anew').toEqual(splashFont.splashLetters())
})
