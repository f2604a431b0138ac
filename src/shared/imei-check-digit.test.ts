import { expect, it } from 'vitest'
import { appendImeiCheckDigit, isValidImei } from './imei-check-digit.ts'

it('completes an IMEI of 14 digits and leaves every other text alone', () => {
  expect(appendImeiCheckDigit('49015420323751')).toBe('490154203237518')
  for (const text of ['490154203237518', '4901542032375', '', '4901542032375A']) {
    expect(appendImeiCheckDigit(text)).toBe(text)
  }
})

it('accepts a number by its last digit', () => {
  expect(isValidImei('490154203237518')).toBe(true)
  for (const text of ['490154203237517', '49015420323A518', '8', '']) expect(isValidImei(text)).toBe(false)
})
