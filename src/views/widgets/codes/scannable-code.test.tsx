import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { ScannableCode } from './scannable-code.tsx'

afterEach(cleanup)

test.each(['KT40718825', 'kt_407#a'])('the code "%s" can be scanned, whatever kind of bars is wanted', async code => {
  render(<ScannableCode code={code} presentationMethod="barcode" />)
  const bars = await screen.findByRole('img', { name: code })
  expect(bars.style.background).toBeTruthy()
})
