import { expect, it } from 'vitest'
import { applyMask } from './text-mask.ts'

const account = ['#d', '#d', '#d', '-', '#d', '#d']

it.each([
  [account, '12345', '123-45'],
  [account, '123-45', '123-45'],
  [account, '1234', '123-4'],
  [account, '12a3', '123'],
  [account, '1234567', '123-45'],
  [['#s', '#d'], 'a1', 'a1'],
  [['#s', '#d'], '1a', 'a'],
  [['+', '#d', '#d'], '44', '+44'],
  [['(', '#d', ')', ' ', '#d'], '(1) 2', '(1) 2'],
  [['#d', '-', '#d'], '1a', '1'],
  [[], 'any text', 'any text'],
])('shapes with %j the text "%s" to "%s"', (mask, text, shaped) => {
  expect(applyMask(text, mask)).toBe(shaped)
})
