import { expect, test } from 'vitest'
import * as icons from '../../../../scripts/icons.mjs'
import { namedIcons } from './named-icons.ts'

test('the small icon font draws every icon that the app and its packaged documents name', async () => {
  const names = namedIcons.split(' ')
  expect(names, 'Run `node scripts/icons.mjs` to make the font and its list anew').toEqual(await icons.namedIcons())
  const characterOf = await icons.openIconFont('small')
  expect(names.filter(name => !characterOf(name))).toEqual([])
})
