/*
 * Runs each search against the same four titles, from misspelt words to an empty text.
 */
import { expect, test } from 'vitest'
import { findByWords } from './find-by-words.ts'

test.each([
  ['wifi', ['Wi-Fi keeps dropping']],
  ['batery', ['The battery runs down fast']],
  ['my phone is slow', ['The phone has become slow']],
  ['phone', ['The phone has become slow', 'The phone gets hot']],
  ['ring', []],
  ['', []],
])('"%s" finds %j', (typed, found) => {
  // Order matters: "phone" scores equally on the last two, which are returned as they stand here.
  const titles = [
    'Wi-Fi keeps dropping',
    'The battery runs down fast',
    'The phone has become slow',
    'The phone gets hot',
  ]
  expect(findByWords(titles, typed, title => title)).toEqual(found)
})
