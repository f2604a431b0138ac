import { expect, test } from 'vitest'
import { compareRomVersions, RomVersionComparer } from './version-comparison.ts'

const build = 'UNTIL_SLASH_AND_SECOND_AND_THIRD_PARTS_IN_BUILD_NUMBER'

test.each([
  ['<DD_SLASH_LAST_5_LEX>', '14/G998USQU4AUF5', '14/4AUF5'],
  ['<DD_SLASH_LAST_5_ONLY_LEX>', '14/G998USQU4AUF5', '14/4'],
  ['<DD_SLASH_LAST_3_LEX>', '14/12', ''],
  [build, '14/UP1A.231005.007', '14/231005007'],
  ['<DIGITS_DOTS>', 'iOS 17.5.1 beta 2', '17.5.1'],
  ['<DIGITS_DOTS>', 'iOS 18', '18'],
  ['<DIGITS_DOTS_SLASH>', 'v14/2.1', '14/2.1'],
  ['<DIGITS_DOTS_SLASH>', 'build 3.4', '3.4'],
  ['<DD_SLASH_DD_LEX_DD>', '9/1.2.abc.7 x', '9/1.2.abc.7'],
  ['<DD_SLASH_LEX>', '14/UP1A.231005.007.A1', '14/UP1A.231005.007'],
  ['<UNTIL_SLASH_LAST_3_LEX>', String.raw`a\b/QP1A`, 'a\\b/P1A'],
  ['<ALPHANUMERIC_DOTS>', 'x UP1A.231005.007', 'UP1A.231005.007'],
  ['unheard of', '14', 'unheard of'],
])('%s makes of %s the score "%s"', (scoreType, version, score) => {
  expect(RomVersionComparer.getScore({ scoreType, version })).toBe(score)
})

test.each([
  ['14/G998USQU4AUF5', '14/G998USQU4AUG1', '<DD_SLASH_LAST_5_LEX>', -1],
  ['14/G998USQU4AUF5', '14/G998USQU4AUG1', '<DD_SLASH_LAST_5_ONLY_LEX>', 0],
  ['14/UP1A.231005.007', '14/UP1A.231105.001', '<SAME>', -1],
  ['14/UP1A.231005.007', '14/a.b.c', '<SAME>', -2],
  ['13.0.1', '13.0', '<DIGITS_DOTS>', 1],
  ['10.0', '9.9', '<DIGITS_DOTS>', 1],
  ['15', '13', '<DIGITS_DOTS>', 1],
  ['15', '13.1', '<DIGITS_DOTS_SLASH>', 1],
  ['9', '10', '<DD_SLASH_DD_LEX_DD>', -1],
  ['18.1', '18.1.0', '<DIGITS_DOTS>', 0],
  ['9/1.2.abc.7.1', '9/1.2.abc.10.1', '<SAME>', -1],
  ['9/1.2.b', '9/1.2.a', '<SAME>', 1],
  // Nothing that counts is less than anything that does.
  ['14', '14/G998USQU4AUF5', '<DD_SLASH_LAST_5_LEX>', -1],
  ['14', '15', '<DD_SLASH_LAST_5_LEX>', 0],
  ['15', '14', 'unheard of', -1],
])('%s against %s by %s is %d', (first, second, scoreType, outcome) => {
  expect(compareRomVersions(first, second, scoreType)).toBe(outcome)
})

test('a version without a build can have no score by its build', () => {
  expect(() => compareRomVersions('14', '14/UP1A.231005.007', build)).toThrow('Cannot find / in 14')
})
