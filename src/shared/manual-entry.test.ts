import { expect, test } from 'vitest'
import { hasEntryOptions, isRequiredEntry, isValidatedTextEntry, isValidatorEntry } from './manual-entry.ts'

test('an entry is told by the members that it has, whatever they hold', () => {
  expect([{ options: undefined }, {}, undefined].map(hasEntryOptions)).toEqual([true, false, false])
  expect([{ required: true }, { required: false }, undefined].map(isRequiredEntry)).toEqual([true, false, false])
  const validations = undefined
  expect(isValidatedTextEntry({ type: 'question', validations })).toBe(true)
  expect(isValidatedTextEntry({ type: 'select', validations })).toBe(false)
  expect(isValidatorEntry({ validator: 1, value: 1 })).toBe(false)
})
